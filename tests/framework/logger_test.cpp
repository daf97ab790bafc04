/*
 * Checks what reaches the log, the terminal and the console, and how pools take collections back.
 * A LogWritten listener shows the log, console::Entries() the console, and redirected stdout the
 * terminal. The entry counts hold only if the console is empty when a test begins.
 */
#include "framework/logger.h"

#include <unistd.h>

#include "framework/pools.h"

using namespace QV;

TEST(Logger, WritesToTheConsoleAlwaysAndToTheLogWhileEnabled) {
  std::string log;
  Token listening = LogWritten().Add([&](const LogEntry& e) { log += e.message + " "; });
  QVLogger::LogWarning("a");
  QVLogger::Enable = false;
  QVLogger::LogError("b");
  LDLog::LogException(nullptr, LoggerFile::LF_RES);
  listening.Remove();

  EXPECT_EQ(log, "a ");
  const auto entries = console::Entries();
  ASSERT_EQ(entries.size(), 2u);
  EXPECT_EQ(entries[0].type, LogType::Warning);
  EXPECT_EQ(entries[1].type, LogType::Error);
}

TEST(Log, GivesTheTerminalNoCommands) {
  SetLogEcho(LogEcho::Full);
  testing::internal::CaptureStdout();
  // ESC and BEL become spaces, and the control character C2 9B becomes the no-break space C2 A0,
  // while tab and line feed stay.
  Log("a\x1b]0;b\x07\xC2\x9B c\t中\n");
  SetLogEcho(LogEcho::Off);
  EXPECT_EQ(testing::internal::GetCapturedStdout(), "a ]0;b \xC2\xA0 c\t中\n\n");
}

TEST(Log, DoesNotStopTheGameWhenNobodyReadsIt) {
  const auto play = [](bool readerEnds) {
    int ends[2];
    if (pipe(ends) != 0) _exit(EXIT_FAILURE);
    // With ends[0] open and unread, the pipe fills up; with it closed, writing fails. Neither may
    // change the exit code.
    dup2(ends[1], STDOUT_FILENO);
    if (readerEnds) close(ends[0]);
    alarm(20);  // ends a log that waits for its reader
    SetLogEcho(LogEcho::WhileRead);
    for (int i = 0; i < 100; ++i) Log(std::string(1000, 'a'));  // more than a pipe holds
    _exit(EXIT_SUCCESS);
  };
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // another thread may write into the log just now
  for (const bool readerEnds : {true, false})
    EXPECT_EXIT(play(readerEnds), testing::ExitedWithCode(EXIT_SUCCESS), "")
        << (readerEnds ? "the reader has ended" : "the reader stands still");
}

TEST(Console, RunsCommandsWithTheirWords) {
  QVLogger::RegisterCommand(
      "add", [](const auto& words) { return std::stoi(words.at(1)) + std::stoi(words.at(2)); }, "add a b");
  // Four lines give three entries: words.at(1) throws for the bare "add", which becomes an error,
  // and the empty line leaves none.
  for (const char* line : {" add  2 3 ", "add", "sub 2 3", ""}) BRDebuger::ProcessCmd(line);
  const auto entries = console::Entries();
  ASSERT_EQ(entries.size(), 3u);
  EXPECT_EQ(entries[0].text, "5");
  EXPECT_EQ(entries[1].type, LogType::Error);
  EXPECT_EQ(entries[2].text, "Unknown command: sub");
}

TEST(Pools, GiveBackEmptiedCollectionsOnce) {
  std::vector<int>& list = ListPool<int>::Get();
  list = {1, 2};
  ListPool<int>::Release(list);
  // The second release is reported and otherwise ignored. If it stored the list twice, both Get
  // calls below would return the same list.
  ListPool<int>::Release(list);
  EXPECT_EQ(console::Entries().size(), 1u);
  EXPECT_EQ(&ListPool<int>::Get(), &list);
  EXPECT_TRUE(list.empty());
  EXPECT_NE(&ListPool<int>::Get(), &list);

  ObjectPool<int> pool;
  int& element = pool.Get();
  EXPECT_EQ(pool.countActive(), 1);
  pool.Release(element);
  EXPECT_EQ(pool.countInactive(), 1);
  EXPECT_EQ(pool.countAll(), 1);
}
