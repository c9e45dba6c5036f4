/*
 * Swaps feathers in a fan of eight and takes the order through a save.
 */
#include "game/levels/level/rm_antechamber/feathers.h"

#include <gtest/gtest.h>

namespace game {
namespace feathers_test {

using antechamber::Feathers;
using engine::Value;

TEST(Feathers, ASwapComesBackFromTheSave) {
  Feathers fan, loaded;
  fan.Swap(1, 5);
  EXPECT_EQ(fan.Save(), Value::parse("[1,2,5,7,8,3,6,4]"));
  loaded.Load(fan.Save());
  EXPECT_EQ(loaded.PlaceOf(5), 3);
}

TEST(Feathers, WhatNoGameLeavesBehindBeginsAnew) {
  // Even the row from 1 to 8 in order is refused, though it holds each number once.
  for (const char* saved :
       {"7", "{}", "[2,1,3]", "[2,1,3,4,5,6,7,8,9]", "[2,2,3,4,5,6,7,8]", "[2,1,3,4,5,6,7,99]",
        R"([2,1,3,4,5,6,7,"8"])", "[2,1,3,4,5,6,7,8.5]", "[1,2,3,4,5,6,7,8]"}) {
    Feathers fan;
    // The swap comes first, so the fan must really be reset and not just left alone.
    fan.Swap(1, 5);
    fan.Load(Value::parse(saved));
    EXPECT_EQ(fan.Save(), Feathers().Save()) << saved;
  }
}

}  // namespace feathers_test
}  // namespace game
