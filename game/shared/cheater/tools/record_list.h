#pragma once

#include <optional>
#include <string>

#include "game/shared/cheater/tools/tool.h"

namespace game::cheater {

/// What the progress list and the room list share: columns of records, a window of five columns
/// that two arrows move, and the picture of the place under the pointer. Records and columns count
/// from 1; they are made once, and attached while they are shown.
class RecordList : public ConsoleTool {
 protected:
  struct Record {
    int obj_num = 1;
    std::string text;
    Colour colour;
    Colour text_colour{0, 0, 0};
    std::string letters;  // in front of the text, on a bar
    bool framed = false;
    std::string place;  // for the preview
    Callback press;
    std::function<void(bool over)> hover;
  };

  /// `type` is "progress" or "room"; `shift` counts the columns that are paged away.
  RecordList(Game& game, Cheater& console, std::string type, int& shift);

  /// Makes the records of the window. True: the list goes on to the right.
  virtual bool Fill(int shift) = 0;
  void Show(std::optional<int> shift);  // without one, afresh from the top

  void CreateRecord(const Record& record);
  void DetachRecord(int number);
  Object& RecordBack(int number) const;

 private:
  void MoveList(const std::string& side);
  Object& CreateColumn(int counter);
  Object& Hub() const { return scene["cheater_" + type_ + "_names"]; }
  void DetachColumns();
  void SetArrow(const std::string& side, bool shown);
  void Decorate(Object& back, const std::string& name, const Record& record);
  std::string RecordName(int number) const;

  void ButMouseEnterZRM(const std::string& place);
  void ButMouseLeaveZRM();

  const std::string type_;
  int& shift_;
};

}  // namespace game::cheater
