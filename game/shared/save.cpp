/*
 * Turns the save table into a storage value and back, led by compile-time tables that pair the
 * fields of a record with their names in storage. On the way out, the Stored overloads descend
 * through records, lists and maps, and leave out fields that are absent or empty. On the way in,
 * Reader takes what has the right shape, so a missing field keeps its default and a malformed one
 * adds a line to the faults. Overloads for single records handle forms that differ from their
 * fields. SaveTableFrom finally brings the game mode and the recharge values into their ranges.
 */
#include "game/shared/save.h"

#include <algorithm>
#include <limits>
#include <stdexcept>
#include <string_view>
#include <tuple>
#include <type_traits>

namespace game {
namespace {

// --- the fields of each record and their names in storage

template <typename R, typename M>
struct Entry {
  const char* name;  // none: it isn't stored
  M R::*member;
};

// Stands for a field of whatever type inside Count. The conversion needs no body, for it is only
// checked there and not called.
struct Anything {
  template <typename T>
  operator T() const;
};

/// How many fields the record has, and so how many values can be put into its braces.
template <typename R, typename... Fields>
constexpr size_t Count() {
  // One more Anything is tried until the braces refuse it: a record with two fields accepts one
  // and two, refuses three, and gives 2.
  if constexpr (requires { R{Fields()..., Anything()}; }) {
    return Count<R, Fields..., Anything>();
  } else {
    return sizeof...(Fields);
  }
}

// True for records with a member more, where fields that the table doesn't know are kept so that
// the next save writes them back.
template <typename R>
constexpr bool kKeepsMore = requires(R record) {
  record.more;
};

template <typename One, typename Other>
constexpr bool Clash(const One& one, const Other& other) {
  if constexpr (std::is_same_v<One, Other>) {
    if (one.member == other.member) return true;
  }
  return one.name && other.name && std::string_view(one.name) == other.name;
}

template <typename R, typename... M>
struct FieldTable {
  constexpr FieldTable(Entry<R, M>... all) : entries(all...) {
    // The member more has no entry of its own, hence the one that kKeepsMore adds.
    static_assert(Count<R>() == sizeof...(M) + kKeepsMore<R>,
                  "a field of this record is missing here, and would be lost at every load");
    // An entry clashes with itself, so a sum of 1 is normal and 2 means a duplicate.
    const auto clashes = [&](const auto& one) { return (0 + ... + Clash(one, all)) > 1; };
    // The tables are constexpr, and a throw there stops the build instead of reaching the player.
    if ((clashes(all) || ...)) throw std::logic_error("two entries share a name or a field");
  }
  std::tuple<Entry<R, M>...> entries;
};

// An int marks a type without a table; the record overloads of Stored and Take shut out such types
// by it.
template <typename R>
constexpr int kFields = 0;

template <>
constexpr auto kFields<Find> = FieldTable{
    Entry{"task", &Find::task}, Entry{"object", &Find::object}, Entry{"item", &Find::item}};

template <>
constexpr auto kFields<Unmark> = FieldTable{Entry{"done", &Unmark::done}};

// lost has no name and so isn't stored, yet it needs its entry to satisfy the count in FieldTable.
// Reader works it out anew from done.
template <>
constexpr auto kFields<Progress> =
    FieldTable{Entry{"done", &Progress::done},       Entry{"start", &Progress::start},
               Entry{"page", &Progress::page},       Entry{"skiptimer", &Progress::skiptimer},
               Entry{"skipped", &Progress::skipped}, Entry{"found", &Progress::found},
               Entry{"unmark", &Progress::unmark},   Entry{"state", &Progress::state},
               Entry{nullptr, &Progress::lost}};

template <>
constexpr auto kFields<CommonRecord> =
    FieldTable{Entry{"gamestart", &CommonRecord::gamestart},
               Entry{"gamewin", &CommonRecord::gamewin},
               Entry{"chapter", &CommonRecord::chapter},
               Entry{"currentroom", &CommonRecord::currentroom},
               Entry{"currentmaproom", &CommonRecord::currentmaproom},
               Entry{"hinttimer", &CommonRecord::hinttimer}};

template <>
constexpr auto kFields<CustomMode> = FieldTable{Entry{"skip", &CustomMode::skip},
                                                Entry{"hint", &CustomMode::hint},
                                                Entry{"cursor", &CustomMode::cursor},
                                                Entry{"plus_inv", &CustomMode::plus_inv},
                                                Entry{"sparkle_area", &CustomMode::sparkle_area},
                                                Entry{"tutorial", &CustomMode::tutorial},
                                                Entry{"tasks", &CustomMode::tasks},
                                                Entry{"text", &CustomMode::text},
                                                Entry{"hint_value", &CustomMode::hint_value},
                                                Entry{"skip_value", &CustomMode::skip_value}};

template <>
constexpr auto kFields<Streaks> = FieldTable{Entry{"ho_without_hint", &Streaks::ho_without_hint},
                                             Entry{"mg_without_skip", &Streaks::mg_without_skip},
                                             Entry{"ho_less_3min", &Streaks::ho_less_3min}};

template <>
constexpr auto kFields<Achievements> =
    FieldTable{Entry{"counter", &Achievements::counter},
               Entry{"counter_std", &Achievements::counter_std},
               Entry{"counter_ext", &Achievements::counter_ext},
               Entry{"flag", &Achievements::flag},
               Entry{"data", &Achievements::data},
               Entry{"done", &Achievements::done},
               Entry{"miniature", &Achievements::miniature},
               Entry{"morphtrash", &Achievements::morphtrash},
               Entry{"puzzle", &Achievements::puzzle},
               Entry{"puzzle_done", &Achievements::puzzle_done},
               Entry{"card", &Achievements::card},
               Entry{"puzzle_screen", &Achievements::puzzle_screen},
               Entry{"done_puzzle_screen", &Achievements::done_puzzle_screen},
               Entry{"show_miniature", &Achievements::show_miniature}};

template <>
constexpr auto kFields<Project> =
    FieldTable{Entry{"name", &Project::name}, Entry{"version", &Project::version}};

template <>
constexpr auto kFields<SaveTable> =
    FieldTable{Entry{"project", &SaveTable::project},
               Entry{"gamemode", &SaveTable::gamemode},
               Entry{"gamemode_custom", &SaveTable::gamemode_custom},
               Entry{"inventory_autohide", &SaveTable::inventory_autohide},
               Entry{"currentprogress", &SaveTable::currentprogress},
               Entry{"progress", &SaveTable::progress},
               Entry{"investigation", &SaveTable::investigation},
               Entry{"dynamicPlayed", &SaveTable::dynamicPlayed},
               Entry{"bonusunlock", &SaveTable::bonusunlock},
               Entry{"extraunlock", &SaveTable::extraunlock},
               Entry{"task_current", &SaveTable::task_current},
               Entry{"achievements", &SaveTable::achievements},
               Entry{"bbt", &SaveTable::bbt},
               Entry{"wrongapply", &SaveTable::wrongapply},
               Entry{"minibackpostfix", &SaveTable::minibackpostfix},
               Entry{nullptr, &SaveTable::is_scr},
               Entry{"load_corrupted_profile", &SaveTable::load_corrupted_profile},
               Entry{"strategy_guide_page", &SaveTable::strategy_guide_page}};

constexpr const char* kCommon = "common";  // stands among the events of its type

// --- to storage

template <typename T>
requires(std::is_arithmetic_v<T> || std::is_same_v<T, std::string> ||
         std::is_same_v<T, Value>) Value Stored(const T& value) {
  return value;
}
template <typename T>
Value Stored(const std::optional<T>& value);
template <typename T>
Value Stored(const std::vector<T>& list);
template <size_t N>
Value Stored(const std::array<bool, N>& list);
template <typename T>
Value Stored(const std::map<std::string, T, std::less<>>& map);
Value Stored(const std::map<std::string, std::string>& map) { return map; }
Value Stored(const ProgressSlot& slot);

template <typename R>
requires(!std::is_same_v<decltype(kFields<R>), const int>) Value Stored(const R& record) {
  Value stored = Value::object();
  // What the table doesn't know goes in first, so that a known field of the same name overwrites
  // it.
  if constexpr (kKeepsMore<R>) stored = record.more;
  const auto put = [&](const auto& entry) {
    if (!entry.name) return;
    // What is absent or empty needs no place: reading gives the same again.
    if (Value value = Stored(record.*entry.member); !value.is_null()) {
      stored[entry.name] = std::move(value);
    }
  };
  std::apply([&](const auto&... entry) { (put(entry), ...); }, kFields<R>.entries);
  return stored;
}

/// A found pair is stored as the name of its task alone.
Value Stored(const Find& find) {
  // A Find with just the task "key" becomes the plain text "key"; Take turns it back.
  const bool pair = !find.task.empty() && find.object.empty() && find.item.empty();
  // Naming the template argument picks the general record version; a plain call would come back
  // here without end.
  return pair ? Value(find.task) : Stored<Find>(find);
}

// The flags of the story are stored as 0 and 1, all others as false and true.
Value Stored(const Unmark& unmark) {
  Value stored = Stored<Unmark>(unmark);
  stored["done"] = int{unmark.done};
  return stored;
}

Value Stored(const Progress& event) {
  Value stored = Stored<Progress>(event);
  stored["done"] = int{event.done};
  stored["start"] = int{event.start};
  // An event whose done couldn't be read goes back without that field, and so Reader marks it as
  // lost again at the next load. Once it is done, the field is stored and the mark ends.
  if (event.lost && !event.done) stored.erase("done");
  return stored;
}

template <typename T>
Value Stored(const std::optional<T>& value) {
  return value ? Stored(*value) : Value();
}

// The bodies for lists and maps stand below the overloads for Find, Unmark and Progress. A
// template finds just those declared before it, so further up it would take the general record
// version and store another form.
template <typename T>
Value Stored(const std::vector<T>& list) {
  // Stays null for an empty list, which is how the record template knows to leave it out.
  Value stored;
  for (const T& each : list) stored.push_back(Stored(each));
  return stored;
}

template <size_t N>
Value Stored(const std::array<bool, N>& list) {
  return list;
}

template <typename T>
Value Stored(const std::map<std::string, T, std::less<>>& map) {
  Value stored;
  for (const auto& [name, each] : map) stored[name] = Stored(each);
  return stored;
}

Value Stored(const ProgressSlot& slot) {
  const auto& [common, events] = slot;
  Value stored = Value::object();
  for (const auto& [name, event] : events) stored[name] = Stored(event);
  // Written last, so the record wins over an event that happens to be called "common".
  stored[kCommon] = Stored(common);
  return stored;
}

// --- from storage

/// Takes over what has the right shape. The rest keeps its default and gets a line in the faults.
class Reader {
 public:
  explicit Reader(std::vector<std::string>& faults) : faults_(faults) {}

  template <typename T>
  void Read(const std::string& name, const Value& from, T& to) {
    // Null counts as absent: the default stays and nothing is reported.
    if (from.is_null()) return;
    path_.push_back(&name);
    Take(from, to);
    path_.pop_back();
  }

 private:
  bool Expect(bool holds, const char* wanted) {
    if (holds) return true;
    std::string line;
    // A bad hint_value gives "save.gamemode_custom.hint_value is no number".
    for (const std::string* part : path_) line += (line.empty() ? "" : ".") + *part;
    faults_.push_back(line + " is no " + wanted);
    return false;
  }

  template <typename T>
  requires std::is_arithmetic_v<T>
  bool Take(const Value& from, T& to) {
    using Limits = std::numeric_limits<int>;
    const auto number = engine::AsNumber(from);
    if constexpr (std::is_same_v<T, bool>) {
      // Only 0 and 1 pass as a flag; a 2 is reported rather than read as true.
      if (!Expect(number == 0 || number == 1, "flag")) return false;
    }
    // Checked before the cast, because a floating value beyond the range of int has no defined
    // conversion. 3000000000 exceeds 2147483647, so it is refused and the default stays.
    const bool fits = number && (!std::is_same_v<T, int> ||
                                 (*number >= Limits::min() && *number <= Limits::max()));
    if (!Expect(fits, "number")) return false;
    to = static_cast<T>(*number);
    return true;
  }

  bool Take(const Value& from, std::string& to) {
    if (!Expect(from.is_string(), "text")) return false;
    to = from.get<std::string>();
    return true;
  }

  bool Take(const Value& from, Value& to) {
    to = from;
    return true;
  }

  template <typename T>
  bool Take(const Value& from, std::optional<T>& to) {
    T value{};
    if (!Take(from, value)) return false;
    to = std::move(value);
    return true;
  }

  template <typename T>
  bool Take(const Value& from, std::vector<T>& to) {
    if (!Expect(from.is_array(), "list")) return false;
    // A bad element keeps its place with a default value, so the others don't move: 1, "x", 3 read
    // as integers gives 1, 0, 3 and one fault.
    for (const Value& each : from) Take(each, to.emplace_back());
    return true;
  }

  template <size_t N>
  bool Take(const Value& from, std::array<bool, N>& to) {
    if (!Expect(from.is_array(), "list")) return false;
    Expect(from.size() == N, "list of the right length");
    // A wrong length is reported, but what fits is still taken: with five values for four places
    // the fifth is dropped, with three the last place keeps its default.
    for (size_t i = 0; i < std::min(N, from.size()); ++i) Take(from[i], to[i]);
    return true;
  }

  template <typename T, typename C>
  bool Take(const Value& from, std::map<std::string, T, C>& to) {
    if (!Expect(from.is_object(), "record")) return false;
    // to[name] makes the entry before it is read, so a name with an unusable value remains, with
    // defaults.
    for (const auto& [name, each] : from.items()) Read(name, each, to[name]);
    return true;
  }

  bool Take(const Value& from, Find& to) {
    return from.is_string() ? Take(from, to.task) : Take<Find>(from, to);
  }

  /// Older saves hold the flag alone.
  bool Take(const Value& from, Unmark& to) {
    return from.is_object() ? Take<Unmark>(from, to) : Take(from, to.done);
  }

  bool Take(const Value& from, ProgressSlot& to) {
    if (!Expect(from.is_object(), "record")) return false;
    for (const auto& [name, each] : from.items()) {
      if (name == kCommon) {
        Read(name, each, to.common);
      } else {
        Read(name, each, to.events[name]);
        const auto done = engine::AsNumber(engine::Field(each, "done"));
        // Compared as an optional: a missing or unreadable done equals neither 0 nor 1 and counts
        // as lost, as does a 2.
        to.events[name].lost = done != 0 && done != 1;
      }
    }
    return true;
  }

  template <typename R>
  requires(!std::is_same_v<decltype(kFields<R>), const int>) bool Take(const Value& from, R& to) {
    if (!Expect(from.is_object(), "record")) return false;
    for (const auto& [name, value] : from.items()) {
      const auto read = [&](const auto& entry) {
        if (!entry.name || name != entry.name) return false;
        Read(name, value, to.*entry.member);
        // True even when the value was refused: the name is known, so the bad value must not end
        // up in more.
        return true;
      };
      const bool known = std::apply([&](const auto&... entry) { return (read(entry) || ...); },
                                    kFields<R>.entries);
      if constexpr (kKeepsMore<R>) {
        if (!known) to.more[name] = value;
      }
    }
    return true;
  }

  std::vector<std::string>& faults_;
  std::vector<const std::string*> path_;
};

/// Else a wrong number could put a button out of use for days.
void LimitRecharges(SaveTable& table) {
  CustomMode& custom = table.gamemode_custom;
  // At least 15 seconds and at most 90: a stored 100000 becomes 90, a 0 becomes 15.
  for (double* seconds : {&custom.hint_value, &custom.skip_value}) {
    *seconds = std::clamp(*seconds, 15.0, 90.0);
  }
  for (auto& [type, slot] : table.progress) {
    slot.common.hinttimer = std::clamp(slot.common.hinttimer, 0.0, 1.0);
    for (auto& [name, event] : slot.events) {
      if (event.skiptimer) event.skiptimer = std::clamp(*event.skiptimer, 0.0, 1.0);
    }
  }
}

}  // namespace

// Null when the type or the event is unknown, for the lookup adds nothing. The pointer leads into
// the table and goes stale once the slot is replaced, as ProgressReset does.
Progress* SaveTable::Event(std::string_view type, std::string_view event) {
  const auto slot = progress.find(type);
  if (slot == progress.end()) return nullptr;
  const auto found = slot->second.events.find(event);
  return found == slot->second.events.end() ? nullptr : &found->second;
}

Value ToValue(const SaveTable& table) { return Stored(table); }

SaveTable SaveTableFrom(const Value& value, std::vector<std::string>& faults) {
  SaveTable table;
  Reader reader(faults);
  // The name "save" begins each path in the faults. A null value reads as a table of defaults
  // without a fault.
  reader.Read("save", value, table);
  if (table.gamemode < kCasual || table.gamemode > kCustom) {
    faults.push_back("save.gamemode is no game mode");
    table.gamemode = kCasual;
  }
  LimitRecharges(table);
  return table;
}

}  // namespace game
