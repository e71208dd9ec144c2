-- The snake: one tower, two bends.

require("shared/Level")

Level {
    gifts = {Tower_Sniper_Lv1 = 1},
    pays = 100,
    say = {"Merchant", "TheSnake1"},
    {15, "Road", {Goblin_Infentry = 13}},
    {85, "Road", {Goblin_Big = 6}, say = {"Postman", "TheSnake2"}},
    {130, "Road", {Goblin_Pig = 13}},
    {175, "Road", {Goblin_Infentry = 16, Goblin_Spear = 11}},
    {220, "Road", {Goblin_Big = 12}},
    {270, "Road", {Goblin_Warrior = 19}},
    {320, "Road", {Goblin_Pig = 26}},
    {370, "Road", {Goblin_Big = 10, Goblin_Robot = 7}},
    {425, "Road", {Goblin_Warrior = 26, Goblin_Big = 13}},
}
