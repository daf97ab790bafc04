/*
 * Runs the shell tool over a sample header and compares the line numbers it prints, in order, with
 * those of the lines ending in the marker.
 */
#include <cstdio>
#include <fstream>

// The check that every operation of the game can be replaced.
TEST(Unpatched, ListsOperationsWithoutTheirLine) {
  const std::string sample = "tests/data/unpatched.h";
  std::string expected, listed;
  std::ifstream file(sample);
  std::string line;
  for (int number = 1; std::getline(file, line); ++number)
    if (line.ends_with("// missing")) expected += std::to_string(number) + " ";

  FILE* output = popen(("sh tools/unpatched " + sample).c_str(), "r");
  ASSERT_TRUE(output);
  char text[200];
  // Each output line is read as the path, one separator and the number.
  while (std::fgets(text, sizeof text, output))
    listed += std::to_string(std::atoi(text + sample.size() + 1)) + " ";
  EXPECT_NE(pclose(output), 0);
  EXPECT_EQ(listed, expected);
}
