// Text resources with a structure, such as the pages of the guide:
//
//   <guide>
//     <toc header="Contents"><chapters><item>The yard</item></chapters></toc>
//     <chapters>
//       <item header="The yard"><pages><item text="Take the lamp."><images/></item></pages></item>
//     </chapters>
//   </guide>
//
// Attributes and children are the fields of a record; children named "item" make a list; an element
// that holds only text is that text. An empty element is nothing, which also reads as an empty
// list.
#pragma once

#include <string>

#include "platform/value.h"

namespace engine {

class Log;

/// The tree of a file. Nothing when there is no such file, and, with a log line, when it is broken.
Value ReadStructured(const std::string& file, Log& log);

}  // namespace engine
