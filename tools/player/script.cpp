/*
 * Plays a script against the game, one line after another, and stops at the first line that goes
 * wrong. The first word of a line picks a handler from a table; the handler takes its arguments
 * off the front of the shared rest of the line, acts on the session, and must leave nothing over.
 * After the handler, the line also fails on a fault of the game or on an error in its log that the
 * script hasn't allowed. Values to check are read once as functions and asked later, so that the
 * same reading serves a single look and a wait over many frames. Trouble travels as exceptions up
 * to the loop over the lines, which reports it with the line's number and the recent log.
 */
#include "tools/player/script.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <fstream>
#include <functional>
#include <map>
#include <ostream>
#include <set>
#include <stdexcept>

#include "game/levels/common/story/flags.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "platform/host/painter.h"
#include "platform/statement.h"
#include "tools/player/figure.h"
#include "tools/player/hint_follower.h"

namespace tools {

using engine::Object;
using engine::Value;
using game::Point;

namespace {

/// What a line of a script wanted and got instead.
struct Fault : std::runtime_error {
  Fault(const std::string& expected, const std::string& was)
      : runtime_error("expected " + expected + ", was " + was) {}
};

std::string_view Trim(std::string_view text) {
  const size_t first = text.find_first_not_of(" \t\r");
  // Text of blanks alone ends here, since substr would throw when given npos as its start.
  if (first == text.npos) return "";
  return text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

/// Where one of the signs stands outside of quotes, or the end.
size_t FindOutside(std::string_view text, std::string_view signs) {
  // The sign that opened the quotes, or 0 outside of them; the other kind of quote is plain text
  // meanwhile.
  char quote = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    if (quote) {
      if (text[i] == '\\') {
        // The sign after a backslash is passed over, so \" doesn't close the quotes.
        ++i;
      } else if (text[i] == quote) {
        quote = 0;
      }
    } else if (signs.find(text[i]) != signs.npos) {
      return i;
    } else if (text[i] == '\'' || text[i] == '"') {
      quote = text[i];
    }
  }
  // Quotes that are never closed reach to here, so a # or blank after them still counts as quoted.
  return text.size();
}

// For messages: the quotes tell the text "5" from the number 5.
std::string Quoted(const Value& value) {
  return value.is_string() ? '"' + value.get<std::string>() + '"' : engine::ToText(value);
}

// The left side is a function rather than a value, because a wait asks it anew before every frame.
struct Comparison {
  std::string text;  // as it was written
  std::function<Value()> value;
  std::string sign;  // empty: is it true?
  Value literal;

  bool Holds(const Value& was) const {
    if (sign.empty()) return engine::IsSet(was);
    const std::string left = engine::ToText(was), right = engine::ToText(literal);
    if (sign == "~") return left.find(right) != left.npos;
    const auto a = engine::AsNumber(was), b = engine::AsNumber(literal);
    // Two numbers are the same when less than 1e-6 apart, so rounding doesn't matter; anything
    // else must match as text.
    const bool same = a && b ? std::abs(*a - *b) < 1e-6 : left == right;
    if (sign == "=" || sign == "!=") return same == (sign == "=");
    // Order is for numbers only: with text on either side, <, <=, > and >= don't hold.
    if (!a || !b) return false;
    // Same numbers satisfy just the signs of two characters here, <= and >=.
    if (same) return sign.size() == 2;
    // The numbers differ by now, so the first character decides: 5 >= 2 gives false == false and
    // holds, 2 >= 5 gives true == false and doesn't.
    return (*a < *b) == (sign[0] == '<');
  }
};

class Player {
 public:
  Player(const std::filesystem::path& assets, std::ostream& out);

  void Line(std::string_view line);
  std::string RecentLog() const { return session_.RecentLog(); }

 private:
  // Each takes its part off the front of the line.
  std::string Word();
  Value Literal();
  // Takes any literal as text, so a name made of digits needs no quotes.
  std::string Name() { return engine::ToText(Literal()); }
  double Number();
  Point Place();
  Point Spot();
  std::string Statement();
  std::function<Value()> ReadValue();
  Comparison ReadComparison();

  void Expect();
  void Until();
  void Unreachable(const std::string& object);
  void Replay(const std::string& when = "");
  void Follow(const std::string& event, bool replay);
  void Rub();
  void Moves();
  void BeginFigure();
  void Mark();
  void Trace();
  Figure& figure();
  Value Run(const std::string& statement);
  Value Saved(std::string_view path) const;

  engine::Engine& engine() const { return session_.engine(); }
  game::Game& game() const { return session_.game(); }

  Session session_;
  // Empty until a "figure" line; the lines that draw get at it through figure(), which checks
  // that.
  std::optional<Figure> figure_;
  std::set<std::string> may_differ_;
  std::vector<std::string> allowed_;  // parts of error lines
  std::map<std::string, std::function<void()>, std::less<>> lines_;
  // What is still unread of the line, trimmed at both ends. It points into the caller's text, so
  // it is good only while Line() runs.
  std::string_view rest_;
};

Player::Player(const std::filesystem::path& assets, std::ostream& out) : session_(assets) {
  // The handlers hold this player's address and that of the output stream, so the player must stay
  // where it is and the stream must outlive it. Arguments are taken in the order they are written:
  // where two are needed, the first goes into a variable, because C++ leaves open which argument
  // of a call is evaluated first.
  lines_ = {
      {"profile",
       [this] {
         const std::string name = Name();
         session_.NewPlayer(name, static_cast<int>(Number()));
       }},
      {"start",
       [this] {
         const std::string chapter = Name();
         // Only "at" with a name after it goes this way; any other second word is handed to
         // StartChapter, and without one it gets nullopt.
         if (rest_.starts_with("at ")) {
           Word();
           return session_.StartAt(chapter, Name());
         }
         session_.StartChapter(chapter, rest_.empty() ? std::nullopt : std::optional(Name()));
       }},
      {"device", [this] { session_.device = Name(); }},
      {"launch", [this] { session_.Launch(); }},
      {"reload", [this] { session_.StartAgain(true); }},
      {"kill", [this] { session_.StartAgain(false); }},
      {"replay", [this] { Replay(); }},
      {"differs", [this] { may_differ_.insert(Name()); }},
      {"allow", [this] { allowed_.push_back(Name()); }},
      {"unreachable", [this] { Unreachable(Name()); }},
      {"follow", [this] { Follow(Name(), true); }},
      {"hurry", [this] { Follow(Name(), false); }},
      {"wait", [this] { session_.hand().Wait(Number()); }},
      {"click", [this] { session_.hand().Click(Place()); }},
      {"press", [this] { engine().input.Press(Place()); }},
      {"move", [this] { engine().input.Move(Place()); }},
      {"release",
       [this] { engine().input.Release(rest_.empty() ? engine().input.cursor() : Place()); }},
      {"drag",
       [this] {
         // The starting point is looked up before the target's name is read, as it stands first in
         // the line.
         const Point from = Place();
         session_.hand().Drag(from, session_.PlaceOf(Name()));
       }},
      {"drop",
       [this] {
         const std::string item = Name();
         session_.Drop(item, Name());
       }},
      {"key", [this] { engine().Key(static_cast<int>(Number())); }},
      {"type", [this] { engine().input.Type(Name()); }},
      {"do", [this] { Run(Statement()); }},
      {"picture",
       [this] {
         const std::string file = Name();
         if (!engine::SavePicture(engine(), file)) throw std::runtime_error("can't write " + file);
       }},
      {"rub", [this] { Rub(); }},
      {"settle", [this] { HintFollower(session_).Settle(); }},
      {"moves", [this] { Moves(); }},
      {"figure", [this] { BeginFigure(); }},
      {"mark", [this] { Mark(); }},
      {"label",
       [this] {
         const std::string text = Name();
         figure().Label(Spot(), text);
       }},
      {"arrow",
       [this] {
         const Point from = Spot();
         figure().Arrow(from, Spot());
       }},
      {"trace", [this] { Trace(); }},
      {"print", [this] { figure().Save(); }},
      {"show", [this, &out] { out << engine::ToText(ReadValue()()) << std::endl; }},
      {"expect", [this] { Expect(); }},
      {"until", [this] { Until(); }},
  };
}

void Player::Line(std::string_view line) {
  // A # within quotes belongs to the text and doesn't start a remark.
  rest_ = Trim(line.substr(0, FindOutside(line, "#")));
  if (rest_.empty()) return;
  const std::string first = Word();
  const auto found = lines_.find(first);
  if (found == lines_.end()) throw std::runtime_error("unknown line \"" + first + "\"");
  found->second();
  if (const auto fault = session_.TakeFault())
    throw Fault("the game to run without a fault", *fault);
  // Looked at after the handler, so an "allow" line already covers errors that come up during that
  // line, and stays in force to the end of the script.
  for (const std::string& error : session_.TakeErrors()) {
    const auto expected = [&](const std::string& text) { return error.find(text) != error.npos; };
    if (std::ranges::none_of(allowed_, expected)) throw Fault("no error in the log", error);
  }
  // Comes last, when the handler has already acted: "wait 1 2" waits one second and then fails on
  // the "2".
  if (!rest_.empty()) throw std::runtime_error("can't read \"" + std::string(rest_) + "\"");
}

// Blanks inside quotes don't end the word, and the quotes stay on it for ParseLiteral. At the end
// of the line it gives "".
std::string Player::Word() {
  const size_t end = FindOutside(rest_, " \t");
  std::string word(rest_.substr(0, end));
  rest_ = Trim(rest_.substr(end));
  return word;
}

/// A name may stand without quotes.
Value Player::Literal() {
  const std::string word = Word();
  if (word.empty()) throw std::runtime_error("something is missing at the end of the line");
  Value value;
  if (engine::ParseLiteral(word, value)) return value;
  // A quote left in a word that didn't parse means broken quoting, so it isn't taken for a bare
  // name.
  if (word.find_first_of("'\"") != word.npos) throw std::runtime_error("can't read " + word);
  return word;
}

double Player::Number() {
  const Value value = Literal();
  // Other literals are refused, not converted.
  if (!value.is_number()) throw std::runtime_error("a number is needed, not " + Quoted(value));
  return value.get<double>();
}

/// An object or a point.
Point Player::Place() {
  const Value first = Literal();
  // The first literal decides: "click 512 384" is a point, while anything but a number names an
  // object and the hand picks a point on it.
  if (!first.is_number()) return session_.hand().PointOn(engine::ToText(first));
  return {first.get<double>(), Number()};
}

/// The same, be it within reach or not.
Point Player::Spot() {
  const Value first = Literal();
  if (first.is_number()) return {first.get<double>(), Number()};
  const Object& object = engine().scene[engine::ToText(first)];
  engine::Rect area;
  object.HitArea(area);
  // The middle of the hit area, turned from the object's own coordinates into those of the scene.
  return object.World()({area.x + area.w / 2, area.y + area.h / 2});
}

/// Calls, up to the last closing bracket; a comparison may follow.
std::string Player::Statement() {
  size_t end = 0;
  do {
    // Each round goes one past the next bracket outside of quotes, and a semicolon after it asks
    // for another. Of "a(1); b(2) = 3" the first round takes "a(1)", the second adds "; b(2)", and
    // "= 3" stays for the comparison. Without a bracket, min() keeps the end within the line.
    end += FindOutside(rest_.substr(end), ")");
    end = std::min(end + 1, rest_.size());
  } while (Trim(rest_.substr(end)).starts_with(';'));
  std::string statement(rest_.substr(0, end));
  rest_ = Trim(rest_.substr(end));
  return statement;
}

Value Player::Run(const std::string& statement) {
  std::string error;
  Value result = engine::RunStatement(engine::ParseStatement(statement), engine().modules, &error);
  // A statement reports its failure through the text; as an exception it fails the line.
  if (!error.empty()) throw std::runtime_error(error);
  return result;
}

Value Player::Saved(std::string_view path) const {
  // Starts from the whole save and goes one field deeper per round: "a.1.b" takes the field a,
  // then its second element, then that one's field b.
  Value value = game::ToValue(game().save);
  while (!path.empty()) {
    const std::string_view field = path.substr(0, path.find('.'));
    // Drops the field with its dot; the last field has no dot, hence the min().
    path.remove_prefix(std::min(field.size() + 1, path.size()));
    size_t place = SIZE_MAX;  // stays so for a name
    std::from_chars(field.data(), field.data() + field.size(), place);
    const Value inner = !value.is_array()      ? engine::Field(value, field)
                        : place < value.size() ? value[place]
                                               : Value();
    // Goes through a variable of its own, since it is taken out of the very value that is
    // overwritten here.
    value = inner;
  }
  return value;
}

// Reads its words off the line now, but looks at the game only when the function it gives is
// called.
std::function<Value()> Player::ReadValue() {
  const auto optional = [](const auto& value) { return value ? Value(*value) : Value(); };
  const std::string what = Word();
  if (what == "room") return [=, this] { return Value(game().rooms->GetCurrent()); };
  if (what == "zone") return [=, this] { return optional(game().navigation->GetCurrentSubRoom()); };
  // The statement runs each time the value is asked for, so in an "until" it runs once per look,
  // side effects included.
  if (what == "call") return [this, statement = Statement()] { return Run(statement); };

  // The values above take no name, so they must be dealt with before this reads one.
  const std::string name = Name();
  if (what == "recorded" && name == "room") {
    return [=, this] { return optional(game().navigation->GetCurrentRoom()); };
  }
  if (what == "done" || what == "started") {  // nothing for an event that there isn't
    return [=, this] {
      const game::Progress* event = game().save.Event(game().chapter.progress, name);
      return event ? Value(what == "done" ? event->done : event->start) : Value();
    };
  }
  if (what == "exists") return [=, this] { return Value(engine().scene.Exists(name)); };
  if (what == "has") return [=, this] { return Value(game().iface->InventoryHas(name)); };
  if (what == "saved") return [=, this] { return Saved(name); };
  if (what == "log") return [=, this] { return Value(engine().log.Count(name)); };
  if (what == "sound") return [=, this] { return Value(engine().audio.Started(name)); };
  if (what == "object") {
    const size_t dot = name.find('.');
    if (dot == name.npos) throw std::runtime_error("OBJECT.PROPERTY is needed, not " + name);
    return [=, this]() -> Value {
      // Looked up at each call, so the object may come or go while a script waits; while it is
      // absent the value is empty.
      const Object& object = engine().scene.Optional(name.substr(0, dot));
      const std::string property = name.substr(dot + 1);
      if (!object) return Value();
      if (property == "parent") return object.parent() ? Value(object.parent()->name()) : Value();
      if (property == "playing") return object.playing();
      return object.Get(property);
    };
  }
  throw std::runtime_error("unknown value \"" + what + "\"");
}

Comparison Player::ReadComparison() {
  const std::string_view whole = rest_;
  Comparison comparison{.value = ReadValue()};
  // Only peeks: the next word may be no sign but the "within" of an "until", which must stay on
  // the line.
  const std::string_view next = rest_.substr(0, FindOutside(rest_, " \t"));
  static constexpr std::array<std::string_view, 7> kSigns{"=", "!=", "<", "<=", ">", ">=", "~"};
  if (std::find(kSigns.begin(), kSigns.end(), next) != kSigns.end()) {
    comparison.sign = Word();
    comparison.literal = Literal();
  }
  // Both views end at the same place, so the difference of their lengths is what has been read.
  comparison.text = Trim(whole.substr(0, whole.size() - rest_.size()));
  return comparison;
}

void Player::Replay(const std::string& when) {
  std::string all;
  for (const std::string& difference : session_.ReplayDifferences()) {
    const auto covers = [&](const std::string& name) {
      // "door*" covers whatever starts with "door", while "door" covers only "door:" and so not
      // "door_2:".
      return difference.starts_with(name.ends_with('*') ? name.substr(0, name.size() - 1)
                                                        : name + ":");
    };
    if (std::ranges::none_of(may_differ_, covers)) all += "\n    " + difference;
  }
  if (!all.empty()) throw Fault("a load " + when + "to show the same", "different:" + all);
}

void Player::Follow(const std::string& event, bool replay) {
  // The loop below ends only when the event is done, so a name that isn't in the progress must be
  // refused first.
  if (!game().save.Event(game().chapter.progress, event))
    throw std::runtime_error("there is no event " + event);
  HintFollower follower(session_);
  // An event that is done already takes no step at all.
  while (!game().flags->Done(event)) {
    const std::string step = follower.Next();
    if (replay) Replay("after " + step + " ");
  }
}

void Player::Rub() {
  const Point at = Spot();
  engine::Input& input = engine().input;
  input.Move(at);
  input.Press(at);
  for (int frame = static_cast<int>(Number()); frame > 0; --frame) {
    // Swings between 1 and 2 to the right of the start, so that the cursor really moves in each
    // frame: 3 frames give +2, +1, +2. The number counts frames, not seconds.
    input.Move({at.x + 1 + frame % 2, at.y});
    session_.hand().Step();
  }
  input.Release(input.cursor());
}

void Player::Moves() {
  const std::string pattern = Word();
  const size_t star = pattern.find('*');
  if (star == pattern.npos) throw std::runtime_error("a star is missing in " + pattern);
  while (!rest_.empty()) {
    engine::Headless& hand = session_.hand();
    // "moves piece_* 3 1" clicks piece_3 and then piece_1. The star is replaced in a copy, as the
    // pattern is needed again for the next word.
    hand.Click(hand.PointOn(std::string(pattern).replace(star, 1, Word())));
    // Waits until the game can go on, so the next click doesn't fall into the movement of this
    // one.
    HintFollower(session_).Settle();
  }
}

Figure& Player::figure() {
  if (!figure_) throw std::runtime_error("there is no figure yet");
  return *figure_;
}

void Player::BeginFigure() {
  const std::string file = "game/guide/screens/" + Name() + ".jpg";
  figure_.emplace(session_, file, static_cast<int>(Number()));
  // Asks for the figure at each call instead of keeping a reference, so after another "figure"
  // line the new one is told.
  session_.hand().witness = [this](Point from, Point to) { figure().Witness(from, to); };
}

void Player::Mark() {
  while (!rest_.empty()) {
    const std::string name = Name();
    // A name that is no object in the scene now is taken for an event.
    engine().scene.Exists(name) ? figure().Ring(name) : figure().MarkEvent(name);
  }
}

void Player::Trace() {
  const std::string how = Word();
  if (how != "rings" && how != "numbers") throw std::runtime_error("can't trace " + how);
  // The check above leaves just two words, so what isn't "rings" is "numbers" here.
  figure().trace = how == "rings" ? Figure::Trace::kRings : Figure::Trace::kNumbers;
}

void Player::Unreachable(const std::string& name) {
  // Passes when no point is found; otherwise the message names the point that was open.
  if (const auto at = session_.hand().FindPointOn(engine().scene[name])) {
    throw Fault(name + " to be out of reach",
                "open to a click at " + engine::ToText(at->x) + " " + engine::ToText(at->y));
  }
}

void Player::Expect() {
  const Comparison expected = ReadComparison();
  // Asked once and kept, so the message shows the very value that failed.
  const Value was = expected.value();
  if (!expected.Holds(was)) throw Fault(expected.text, Quoted(was));
}

void Player::Until() {
  const Comparison expected = ReadComparison();
  if (Word() != "within") throw std::runtime_error("\"within SECONDS\" is missing");
  const double seconds = Number();
  // Looks before each step and once more after the last: 3 frames make 4 looks, and 0 seconds
  // still make one.
  for (auto frames = std::llround(seconds / engine::Headless::kFrame);; --frames) {
    const Value was = expected.value();
    if (expected.Holds(was)) return;
    if (frames <= 0) {
      throw Fault(expected.text + " within " + engine::ToText(seconds) + " s", Quoted(was));
    }
    session_.hand().Step();
  }
}

}  // namespace

// Gives true when every line went through, also for an empty script. A failed line ends it, since
// later lines build on the state that earlier ones leave.
bool PlayScript(const std::string& file, const std::filesystem::path& assets, std::ostream& out) {
  std::ifstream script(file);
  if (!script) {
    out << file << ": can't be read" << std::endl;
    return false;
  }
  Player player(assets, out);
  std::string line;
  // Blank lines and remarks count too, so the number matches the one in an editor.
  for (int number = 1; std::getline(script, line); ++number) {
    try {
      player.Line(line);
    } catch (const std::exception& fault) {
      out << file << ':' << number << ": " << fault.what() << '\n'
          << player.RecentLog() << std::flush;
      return false;
    }
  }
  return true;
}

}  // namespace tools
