// Play scripts: a player's session as text, played without a display and as fast as the machine
// can.
//
//   profile "Player" 1              fresh save folder, this player, game mode 0 to 3
//   device NAME                     of the next start: android, ios, android-tablet or ios-tablet;
//                                   `do phone.Back()` and the like work it (platform/phone.cpp)
//   launch                          the program as players start it, first without any player
//   start CHAPTER [PARAMETER]
//   start CHAPTER at EVENT          all before it is done; the player stands where it happens
//   wait SECONDS
//   click OBJECT                    where it is on top; fails when no point of it can be hit
//   click X Y                       also: press, move, release, each with an object or a point
//   unreachable OBJECT              no point of it can be clicked now
//   drag OBJECT TARGET
//   drop ITEM TARGET                the item dragged from the bar onto the target
//   rub OBJECT FRAMES               holds it, and moves the pointer a little in each frame
//   key CODE
//   type "text"
//   do STATEMENT                    calls an operation
//   reload                          closed the normal way, started again, the chapter continued
//   kill                            ended without closing, started again, the chapter continued
//   replay                          saves, and fails unless a fresh load shows the same room; what
//                                   still moves may be elsewhere, but what glows under the pointer
//                                   differs, so it has to leave that first
//   differs OBJECT                  from now on this may look different after a load; a star at its
//                                   end stands for any rest of the name
//   follow EVENT                    does what the hint button says until this event is done, and
//                                   replays after each step of the story
//   hurry EVENT                     the same without the replays
//   settle                          waits until he can go on, and clicks away what asks for it
//   moves NAME_* WORD...            clicks each, with the word in place of the star, and settles
//   allow "text"                    from now on an error line that holds it is expected
//   picture FILE.png                what a player would see now
//   show VALUE                      prints it
//   expect VALUE = LITERAL          also != < <= > >= and ~ (contains); alone: is it true?
//   until VALUE ... within SECONDS  steps the clock until it holds
//
// The scripts in tools/guide/ make the pictures of the guide:
//
//   figure NAME WIDTH               what he sees now, to be marked
//   mark EVENT|OBJECT...            a ring on each; that of an event bears the name of its item
//   label TEXT OBJECT               also with a point
//   arrow OBJECT OBJECT             also with points
//   trace rings|numbers             his clicks and drags from now on are marked
//   print                           writes game/guide/screens/NAME.jpg
//
// Values: done E, started E, exists OBJECT, object OBJECT.property, room, recorded room, zone,
// has ITEM, saved path.to.field, log "text" (lines that hold it), sound "name" (times started),
// call STATEMENT. A # begins a comment. A fault that leaves a callback of the game fails the line,
// and so does an error in the log.
#pragma once

#include <filesystem>
#include <iosfwd>
#include <string>

#include "tools/player/session.h"

namespace tools {

/// Plays one file. False at the first fault, which is written out as "FILE:LINE: expected ...,
/// was".
bool PlayScript(const std::string& file, const std::filesystem::path& assets, std::ostream& out);

}  // namespace tools
