-- Golden woods: the fast ones need traps.

require("shared/Level")

Level {
    gifts = {Trap_Spike_Lv1 = 4, Trap_Mine_Lv1 = 2},
    say = {"Merchant", "GoldenWoods1"},
    {50, "SE", {Goblin_Skinny = 11}},
    {100, "W", {Goblin_Pig = 6}, say = {"Honor", "GoldenWoods2"}},
    {150, "N", {Goblin_Spear = 10, Goblin_Infentry = 6}},
    {200, "SE", {Goblin_Pig = 10}},
    {250, "W", {Goblin_Bomb_Ground = 8, Goblin_Skinny = 12}, say = {"Postman", "GoldenWoods3"}},
    {300, "N", {Goblin_Infentry = 12, Goblin_Bolt = 6}},
    {360, "SE", {Goblin_Pig = 12, Goblin_Bomb_Ground = 8}},
    {420, "W", {Goblin_Warrior = 10, Goblin_Spear = 10}},
    {480, "N", {Goblin_Warrior = 10}, "SE", {Goblin_Pig = 13}, "W", {Goblin_Bomb_Ground = 10}},
}
