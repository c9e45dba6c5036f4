/*
 * Checks that players' progress and settings survive kills, a full disk, damaged files and removed
 * folders. Profiles keeps the list of names and one table in memory, and hands its files to a
 * Writer, which works on a thread after UseThread; Settings uses a Writer too. A test typically
 * builds a state, harms the folder and opens a second Profiles, which knows nothing but what is on
 * disk. The table in memory is saved to the profile it belongs to: Own or a successful LoadTable
 * ties it to the current one, Disown cuts it loose.
 */
#include "platform/store.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <limits>
#include <random>

#include "platform/log.h"
#include "tools/player/temp_folder.h"

namespace engine {
namespace store_test {

namespace fs = std::filesystem;

class StoreTest : public testing::Test {
 protected:
  static std::string Read(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
  }
  static void Write(const fs::path& file, const std::string& content) {
    std::ofstream(file, std::ios::binary) << content;
  }
  /// How many files besides `except` hold exactly this content.
  int Copies(const std::string& content, const fs::path& except) const {
    int count = 0;
    for (const auto& entry : fs::directory_iterator(folder_)) {
      // Looks for content rather than names, so the tests needn't know what a file that was put
      // aside is called.
      count += entry.path() != except && Read(entry.path()) == content;
    }
    return count;
  }
  /// A new player as the game makes one.
  static void Create(Profiles& profiles, const std::string& name, const Value& table) {
    ASSERT_TRUE(profiles.Add(name)) << name;
    ASSERT_TRUE(profiles.Choose(name));
    profiles.table = table;
    // Without this the new table would belong to nobody and SaveAll would not write it. The name
    // has to be added and chosen before.
    profiles.Own();
    ASSERT_TRUE(profiles.SaveAll());
  }

  TempFolder temp_;
  const fs::path root_ = temp_.path(), folder_ = root_ / "saves" / "profiles";
  Log log_;
  Writer writer_{log_};
};

Value Progress(int step) {
  // Length and letter both change with the step (27 gives 100027 times 'b'), so a file mixed from
  // two neighbouring saves can't pass for either.
  return {{"step", step}, {"text", std::string(size_t(100'000 + step), char('a' + step % 26))}};
}

// Every third step is confirmed. After step 6 is reported, 7, 8 or even 9 may have reached the
// disk unheard, so a stored step may be up to 3 ahead of the last report.
constexpr int kUnheard = 3;

/// As in a window, where some saves are overtaken by the next. Reports those that are confirmed.
[[noreturn]] void SaveForever(const fs::path& folder, int report) {
  Log log;
  Writer writer(log);
  // The thread starts in the child, as a fork carries over the calling thread alone.
  writer.UseThread();
  Profiles profiles(folder, writer, log);
  // _exit ends the child without running the exit handlers it inherited from the test program. The
  // parent then sees an exit instead of a signal and fails.
  if (!profiles.LoadTable()) _exit(1);
  for (int step = profiles.table["step"].get<int>() + 1;; ++step) {
    profiles.table = Progress(step);
    profiles.Save();
    if (step % kUnheard != 0) continue;
    if (!writer.Finish() || write(report, &step, sizeof step) != sizeof step) _exit(1);
  }
}

TEST_F(StoreTest, KillingTheGameWhileItSavesLeavesTheOldStateOrTheNew) {
  {
    Profiles profiles(folder_, writer_, log_);
    Create(profiles, "Player", Progress(0));
  }
  std::mt19937 random(7);
  for (int round = 0; round < 40; ++round) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t child = fork();
    if (child == 0) SaveForever(folder_, ends[1]);
    // While the parent held this end open, the read loop after the kill would wait forever instead
    // of meeting the end of the pipe.
    close(ends[1]);
    int saved = 0;
    ASSERT_EQ(read(ends[0], &saved, sizeof saved), ssize_t(sizeof saved));
    usleep(random() % 5000);
    kill(child, SIGKILL);
    int status = 0;
    waitpid(child, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status));
    // Reports sent before the kill are still in the pipe; the last one is the newest save known to
    // be complete.
    for (int step = 0; read(ends[0], &step, sizeof step) > 0;) saved = step;
    close(ends[0]);

    Profiles profiles(folder_, writer_, log_);
    ASSERT_EQ(profiles.current(), "Player");
    ASSERT_TRUE(profiles.LoadTable()) << "round " << round;
    const int step = profiles.table["step"].get<int>();
    EXPECT_TRUE(step >= saved && step <= saved + kUnheard) << step << " after " << saved;
    EXPECT_TRUE(profiles.table == Progress(step));
  }
}

TEST_F(StoreTest, AFullDiskKeepsTheOldFilesAndIsReported) {
  Profiles profiles(folder_, writer_, log_);
  Create(profiles, "Player", {{"room", "hall"}});
  profiles.table = {{"room", std::string(10000, 'x')}};

  // Writing past the limit raises SIGXFSZ, which ends a process by default. Ignored, it lets the
  // write fail with an error, as on a full disk.
  signal(SIGXFSZ, SIG_IGN);
  rlimit limit{};
  getrlimit(RLIMIT_FSIZE, &limit);
  // Just the soft limit drops, so it can be raised again. The results are kept and checked after
  // that, since test output sent to a file would meet the limit too.
  const rlimit full{.rlim_cur = 4096, .rlim_max = limit.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  const bool saved = profiles.SaveAll(), chosen = profiles.Choose("Player");
  setrlimit(RLIMIT_FSIZE, &limit);

  EXPECT_FALSE(saved);
  EXPECT_FALSE(chosen);  // whoever chooses goes on to replace the table
  EXPECT_GE(log_.Count("could not be written"), 1);
  Profiles stored(folder_, writer_, log_);
  ASSERT_TRUE(stored.LoadTable());
  EXPECT_EQ(stored.table["room"], "hall");

  EXPECT_TRUE(profiles.SaveAll());
  // Without it LoadTable would keep the table that stored already has in memory.
  stored.Disown();
  ASSERT_TRUE(stored.LoadTable());
  EXPECT_EQ(stored.table, profiles.table);
}

TEST_F(StoreTest, NobodyIsListedBeforeHeHasAFile) {
  Profiles profiles(folder_, writer_, log_);
  Create(profiles, "Ann", {{"room", 1}});
  // A folder under the name that the second player's table is first written to makes her save
  // fail.
  fs::create_directory(folder_ / "2.json.new");
  ASSERT_TRUE(profiles.Add("Bea") && profiles.Choose("Bea"));
  profiles.Own();
  EXPECT_FALSE(profiles.SaveAll());
  EXPECT_EQ(Profiles(folder_, writer_, log_).names(), std::vector<std::string>{"Ann"});
  fs::remove(folder_ / "2.json.new");
  EXPECT_TRUE(profiles.SaveAll());
  EXPECT_EQ(Profiles(folder_, writer_, log_).names(), (std::vector<std::string>{"Ann", "Bea"}));
}

TEST_F(StoreTest, AFolderThatCannotBeMadeIsReportedAndPlayGoesOn) {
  Write(root_ / "saves", "a file in the way");
  Profiles profiles(folder_, writer_, log_);
  ASSERT_TRUE(profiles.Add("Player"));
  profiles.Own();
  EXPECT_FALSE(profiles.SaveAll());
  EXPECT_EQ(profiles.current(), "Player");
  EXPECT_EQ(Read(root_ / "saves"), "a file in the way");
}

TEST_F(StoreTest, ADamagedTableIsPutAsideAndTheOneBeforeItGoesOn) {
  for (const bool has_before : {false, true}) {
    for (const std::string damage :
         {"", "{\"room\": \"ha", "[1, 2]", "\xff\xfe\0\1", "one digit"}) {
      SCOPED_TRACE(damage);
      fs::remove_all(folder_);
      Profiles earlier(folder_, writer_, log_);
      Create(earlier, "Player", {{"room", 1}});
      // Saving a changed table leaves the one before it in a second file; without a change there
      // is nothing to fall back on.
      if (has_before) earlier.table = {{"room", 2}};
      ASSERT_TRUE(earlier.SaveAll());
      const fs::path file = folder_ / "1.json";
      std::string content = damage;
      if (damage == "one digit") {
        content = Read(file);
        // The digit follows the 7 characters of "room": with its quotes and colon. The JSON stays
        // valid, yet the change has to be noticed.
        content[content.find("\"room\":") + 7] = '7';
      }
      Write(file, content);

      Profiles profiles(folder_, writer_, log_);
      profiles.table = {{"room", "none yet"}};
      EXPECT_EQ(profiles.state(), Profiles::State::kReady);
      const bool readable = has_before || damage == "one digit";  // better than nothing
      EXPECT_EQ(profiles.LoadTable(), readable);
      EXPECT_EQ(profiles.mended, readable);
      // An intact older table wins over a damaged one, even if that can still be read: room is 1,
      // not 7. With no older one the readable 7 is taken, and unreadable content leaves the table
      // in memory alone.
      const Value room = has_before ? Value(1) : readable ? Value(7) : Value("none yet");
      EXPECT_EQ(profiles.table, (Value{{"room", room}}));
      profiles.Own();
      ASSERT_TRUE(profiles.SaveAll());
      EXPECT_EQ(Copies(content, file), 1);
      EXPECT_EQ(Value::parse(Read(file))["room"], room);
    }
  }
}

TEST_F(StoreTest, ADamagedOrMissingListIsMadeAgainFromThePlayersTables) {
  EXPECT_EQ(Profiles(folder_, writer_, log_).state(), Profiles::State::kNone);
  const fs::path list = folder_ / "list.json";
  for (const std::string damage :
       {"", "{}", "{\"profiles\": [{\"name\": \"An", "one letter", "gone"}) {
    SCOPED_TRACE(damage);
    fs::remove_all(folder_);
    Profiles before(folder_, writer_, log_);
    for (const char* name : {"Ann", "Bea", "Cid", "Dan"}) Create(before, name, {{"of", name}});
    before.table["step"] = 2;  // which leaves a second file
    ASSERT_TRUE(before.SaveAll());
    // Both of Dan's files must go, or he would return when the list is made again from the tables.
    ASSERT_TRUE(before.Delete("Dan"));
    // This table doesn't tell whose it is, so its player comes back under the substitute name
    // PLAYER, in Bea's old place.
    Write(folder_ / "2.json", R"({"of": "an older program"})");
    std::string content = damage;
    if (damage == "one letter") {
      content = Read(list);
      content[content.find("Ann")] = 'E';
    }
    Write(list, content);
    if (damage == "gone") fs::remove(list);

    Profiles profiles(folder_, writer_, log_);
    EXPECT_EQ(profiles.names(), (std::vector<std::string>{"Ann", "PLAYER", "Cid"}));
    EXPECT_EQ(profiles.current(), "PLAYER");  // whose file is the newest
    EXPECT_EQ(profiles.mended, damage != "gone");
    ASSERT_TRUE(profiles.Choose("Ann"));
    ASSERT_TRUE(profiles.LoadTable());
    EXPECT_EQ(profiles.table["of"], "Ann");
    ASSERT_TRUE(profiles.SaveAll());
    EXPECT_EQ(Copies(content, list), damage != "gone");
    EXPECT_EQ(Profiles(folder_, writer_, log_).names(), profiles.names());
  }
}

TEST_F(StoreTest, AMissingListForgetsNobodyWhoseTableIsDamagedButReadable) {
  {
    Profiles profiles(folder_, writer_, log_);
    Create(profiles, "Ann", {{"room", 1}});
  }
  std::string table = Read(folder_ / "1.json");
  table[table.find("\"room\":") + 7] = '7';
  Write(folder_ / "1.json", table);
  fs::remove(folder_ / "list.json");
  Profiles profiles(folder_, writer_, log_);
  EXPECT_EQ(profiles.current(), "Ann");
  ASSERT_TRUE(profiles.LoadTable());
  EXPECT_EQ(profiles.table["room"], 7);
}

TEST_F(StoreTest, ADamagedListOfNobodyIsToldUntilThereIsSomebody) {
  fs::create_directories(folder_);
  Write(folder_ / "list.json", "?");
  Profiles profiles(folder_, writer_, log_);
  EXPECT_EQ(profiles.state(), Profiles::State::kDamagedList);
  EXPECT_FALSE(profiles.LoadTable());
  // Saving succeeds with nobody to save, but leaves the damaged list in place; it is put aside
  // once Create brings a player.
  EXPECT_TRUE(profiles.SaveAll());
  EXPECT_EQ(Read(folder_ / "list.json"), "?");
  Create(profiles, "Bea", {{"room", "yard"}});
  EXPECT_EQ(Copies("?", folder_ / "list.json"), 1);
  EXPECT_EQ(Profiles(folder_, writer_, log_).current(), "Bea");
}

TEST_F(StoreTest, ARemovedFolderIsMadeAnewWhole) {
  Profiles profiles(folder_, writer_, log_);
  Create(profiles, "Ann", {{"room", "hall"}});
  Settings settings(root_ / "saves" / "settings.json", writer_);
  settings.Set("gamma", 2);
  settings.Save();
  fs::remove_all(root_ / "saves");
  // Nothing has changed since the last save, so skipping unchanged content would leave the file
  // out of the new folder.
  settings.Save();
  ASSERT_TRUE(profiles.SaveAll());

  Profiles next(folder_, writer_, log_);
  ASSERT_TRUE(next.LoadTable());
  EXPECT_EQ(next.current(), "Ann");
  EXPECT_EQ(next.table["room"], "hall");
  EXPECT_EQ(Settings(root_ / "saves" / "settings.json", writer_).Number("gamma", 1), 2);
}

TEST_F(StoreTest, AThreadBringsTheNewestStateToTheDiskAndTellsWhenItCannot) {
  writer_.UseThread();
  Profiles profiles(folder_, writer_, log_);
  Create(profiles, "Ann", {{"step", 0}});
  // Settled gives an empty optional while writes are pending, and afterwards one that says whether
  // they succeeded. The loop tests whether there is a value, the return hands out the value
  // itself.
  const auto settled = [this] {
    std::optional<bool> saved;
    while (!(saved = writer_.Settled())) usleep(100);
    return *saved;
  };
  // States in between may be skipped, but the last one must arrive.
  for (int step = 1; step <= 50; ++step) {
    profiles.table["step"] = step;
    profiles.Save();
  }
  EXPECT_TRUE(settled());
  Profiles stored(folder_, writer_, log_);
  ASSERT_TRUE(stored.LoadTable());
  EXPECT_EQ(stored.table["step"], 50);

  fs::create_directory(folder_ / "1.json.new");
  profiles.table["step"] = 51;
  profiles.Save();
  EXPECT_FALSE(settled());
  EXPECT_EQ(log_.Count("could not be written"), 1);
  fs::remove(folder_ / "1.json.new");
  profiles.Save();
  EXPECT_TRUE(settled());

  profiles.table["step"] = 52;
  profiles.Save();
  EXPECT_TRUE(profiles.Delete("Ann"));  // and what still waited doesn't bring her back
  EXPECT_TRUE(writer_.Finish());
  EXPECT_EQ(std::distance(fs::directory_iterator(folder_), {}), 1);
  {
    Writer last(log_);
    last.UseThread();
    // There is no Finish here: the Writer's destructor has to bring the waiting word to the disk.
    last.Write({folder_ / "last", "word"});
  }
  EXPECT_EQ(Read(folder_ / "last"), "word");
}

TEST_F(StoreTest, WhatHasFailedIsTriedAgainWithTheNextFile) {
  fs::create_directories(folder_ / "a.new");
  // The folder a.new blocks both writes, and the newer word replaces the older one. Finish() then
  // answers for a as well, Finish(file) for that file alone. The next write of b takes a along
  // once the way is free.
  for (const char* word : {"old", "new"}) writer_.Write({folder_ / "a", word});
  writer_.Write({folder_ / "b", "word"});
  EXPECT_FALSE(writer_.Finish());
  EXPECT_TRUE(writer_.Finish(folder_ / "b"));
  fs::remove(folder_ / "a.new");
  writer_.Write({folder_ / "b", "last word"});
  EXPECT_TRUE(writer_.Finish());
  EXPECT_EQ(Read(folder_ / "a"), "new");
}

TEST_F(StoreTest, NamesOfAnyKindNeverBecomePaths) {
  const std::vector<std::string> names = {"Анна", "名前", "../x",    "a/b", "..",
                                          "/tmp", "~",    "\"q\"\\", " ",   "list"};
  {
    Profiles profiles(folder_, writer_, log_);
    for (const auto& name : names) Create(profiles, name, {{"of", name}});
    // Refused are the empty name, one already taken, invalid UTF-8 and a line break.
    for (const std::string refused : {"", "Анна", "\xff\xfe", "a\nb"}) {
      EXPECT_FALSE(profiles.Add(refused)) << refused;
    }
  }
  Profiles profiles(folder_, writer_, log_);
  EXPECT_EQ(profiles.names(), names);
  EXPECT_EQ(profiles.current(), "list");
  for (const auto& name : names) {
    ASSERT_TRUE(profiles.Choose(name));
    ASSERT_TRUE(profiles.LoadTable());
    EXPECT_EQ(profiles.table["of"], name);
  }
  size_t files = 0;
  for (const auto& entry : fs::recursive_directory_iterator(root_))
    files += entry.is_regular_file();
  // One file for each of the 10 players plus the list. The search covers the whole root, so a name
  // used as a path would show as a file outside folder_.
  EXPECT_EQ(files, names.size() + 1);
  EXPECT_EQ(size_t(std::distance(fs::directory_iterator(folder_), {})), files);
}

TEST_F(StoreTest, ATableBelongsToItsProfile) {
  Profiles profiles(folder_, writer_, log_);
  Create(profiles, "Ann", {{"step", 1}});
  Create(profiles, "Bea", {{"step", 10}});

  // Loading keeps what has happened since the last save.
  profiles.table["step"] = 11;
  ASSERT_TRUE(profiles.LoadTable());
  EXPECT_EQ(profiles.table["step"], 11);

  // The player presses ok on the profile in use, and the game builds the table anew.
  ASSERT_TRUE(profiles.Choose("Bea"));
  // Choosing has also written step 11 to the disk, where the load below finds it after the table
  // was replaced and disowned.
  EXPECT_EQ(profiles.table["step"], 11);
  profiles.table = {{"step", 0}};
  profiles.Disown();
  ASSERT_TRUE(profiles.SaveAll());  // nobody's table replaces none
  ASSERT_TRUE(profiles.LoadTable());
  EXPECT_EQ(profiles.table["step"], 11);

  // A save between choice and load still goes to the one who played.
  ASSERT_TRUE(profiles.Choose("Ann"));
  // Until LoadTable the table still belongs to Bea, so 12 goes to her file and turns up again
  // after Ann is deleted.
  profiles.table["step"] = 12;
  ASSERT_TRUE(profiles.SaveAll());
  ASSERT_TRUE(profiles.LoadTable());
  EXPECT_EQ(profiles.table["step"], 1);

  EXPECT_FALSE(profiles.Choose("Cid"));
  ASSERT_TRUE(profiles.Delete("Ann"));
  EXPECT_EQ(profiles.current(), "Bea");
  ASSERT_TRUE(profiles.SaveAll());  // Ann's table is still in memory
  ASSERT_TRUE(profiles.LoadTable());
  EXPECT_EQ(profiles.table["step"], 12);
  ASSERT_TRUE(profiles.Delete("Bea"));
  EXPECT_EQ(Profiles(folder_, writer_, log_).state(), Profiles::State::kNone);
}

TEST_F(StoreTest, OneProgramHoldsTheFolderUntilItIsKilled) {
  int held[2];
  ASSERT_EQ(pipe(held), 0);
  const pid_t first = fork();
  if (first == 0) {
    // The child holds the lock until it is killed; the byte in the pipe tells the parent that it
    // has been taken.
    const FolderLock lock(folder_);
    if (write(held[1], "!", 1) == 1) pause();
    _exit(0);
  }
  char sign = 0;
  ASSERT_EQ(read(held[0], &sign, 1), 1);
  EXPECT_THROW(FolderLock{folder_}, std::runtime_error);
  // The lock must outlast the folder it guards, so removing the folder can't be a way around the
  // running program.
  fs::remove_all(root_ / "saves");
  EXPECT_THROW(FolderLock{folder_}, std::runtime_error);
  kill(first, SIGKILL);
  waitpid(first, nullptr, 0);
  EXPECT_NO_THROW(FolderLock{folder_});
}

TEST_F(StoreTest, EndlessNestingAndFoldersInPlaceOfFilesAreDamageLikeAnyOther) {
  {
    Profiles profiles(folder_, writer_, log_);
    Create(profiles, "Ann", Value::object());
  }
  // This is valid JSON, but 100000 levels deep; it must be refused and put aside like broken text.
  const std::string nested = "{\"a\":" + std::string(100000, '[') + std::string(100000, ']') + "}";
  Write(folder_ / "1.json", nested);
  EXPECT_FALSE(Profiles(folder_, writer_, log_).LoadTable());
  EXPECT_EQ(Copies(nested, folder_ / "1.json"), 1);

  fs::remove(folder_ / "list.json");
  fs::create_directory(folder_ / "list.json");
  Profiles profiles(folder_, writer_, log_);
  EXPECT_EQ(profiles.state(), Profiles::State::kDamagedList);
  Create(profiles, "Bea", Value::object());

  fs::create_directory(root_ / "settings.json");
  Settings settings(root_ / "settings.json", writer_);
  settings.Set("gamma", 1.5);
  settings.Save();
  EXPECT_TRUE(writer_.Finish());
}

TEST_F(StoreTest, ValuesComeBackExactly) {
  const Value table = {{"flags", {true, false, nullptr}},
                       {"map", {{"Ключ", Value::object()}}},
                       {"doubles",
                        {0.1 + 0.2, 1.0 / 3, -0.0, 1.0, std::numeric_limits<double>::denorm_min(),
                         std::numeric_limits<double>::max()}}};
  Profiles profiles(folder_, writer_, log_);
  Create(profiles, "Player", table);
  // The first half of a two-byte UTF-8 character. Saving must replace it with U+FFFD instead of
  // failing.
  profiles.table["odd"] = "cut \xd0";
  ASSERT_TRUE(profiles.SaveAll());
  profiles.Disown();
  ASSERT_TRUE(profiles.LoadTable());
  EXPECT_EQ(profiles.table["odd"], "cut \uFFFD");
  profiles.table.erase("odd");
  // Compared as text, because == can't tell -0.0 from 0.0.
  EXPECT_EQ(profiles.table.dump(), table.dump());
  EXPECT_TRUE(profiles.table["doubles"][3].is_number_float());
}

TEST_F(StoreTest, SettingsCountAtOnceAndADamagedFileIsPutAside) {
  const fs::path file = folder_ / "settings.json";
  {
    Settings settings(file, writer_);
    EXPECT_EQ(settings.Number("gamma", 1), 1);
    settings.Set("gamma", 0.1 + 0.2);
    settings.Set("full", false);
    settings.Save();
    // A value set after Save counts in this object at once but isn't written, so the next Settings
    // reads 0.1 + 0.2.
    settings.Set("gamma", 2);
    EXPECT_EQ(settings.Number("gamma", 1), 2);
  }
  Settings settings(file, writer_);
  EXPECT_EQ(settings.Number("gamma", 1), 0.1 + 0.2);
  EXPECT_FALSE(settings.Flag("full", true));
  EXPECT_TRUE(settings.Flag("wide", true));

  Write(file, "{");
  Settings damaged(file, writer_);
  EXPECT_EQ(damaged.Number("gamma", 1), 1);
  damaged.Set("gamma", 2);
  EXPECT_EQ(Copies("{", file), 1);
}

}  // namespace store_test
}  // namespace engine
