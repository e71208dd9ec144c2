-- The snake: one tower, two bends.

require("shared/Level")

Level {
    gifts = {Tower_Sniper_Lv1 = 1},
    pays = 100,
    say = {"Merchant", "TheSnake1"},
    {40, "Road", {Goblin_Infentry = 13}},
    {85, "Road", {Goblin_Big = 6}, say = {"Postman", "TheSnake2"}},
    {130, "Road", {Goblin_Pig = 11}},
    {175, "Road", {Goblin_Infentry = 13, Goblin_Spear = 9}},
    {220, "Road", {Goblin_Big = 9}},
    {270, "Road", {Goblin_Warrior = 14}},
    {320, "Road", {Goblin_Pig = 16}},
    {370, "Road", {Goblin_Big = 6, Goblin_Robot = 4}},
    {425, "Road", {Goblin_Warrior = 14, Goblin_Big = 7}},
}
