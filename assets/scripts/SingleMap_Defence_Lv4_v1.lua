-- Golden woods: the fast ones need traps.

require("shared/Level")

Level {
    gifts = {Trap_Spike_Lv1 = 4, Trap_Mine_Lv1 = 2},
    home = {45, 44},
    places = {CastleDoor = {45, 41}},
    say = {"Merchant", "GoldenWoods1"},
    {50, "SE", {Goblin_Skinny = 11}},
    {100, "W", {Goblin_Pig = 7}, say = {"Honor", "GoldenWoods2"}},
    {150, "N", {Goblin_Spear = 12, Goblin_Infentry = 7}, say = {"Postman", "GoldenWoods4"}},
    {200, "SE", {Goblin_Pig = 13}},
    {250, "W", {Goblin_Bomb_Ground = 12, Goblin_Skinny = 19}, say = {"Postman", "GoldenWoods3"}},
    {300, "N", {Goblin_Infentry = 21, Goblin_Bolt = 10}},
    {360, "SE", {Goblin_Pig = 23, Goblin_Bomb_Ground = 16},
     "CastleDoor", {Goblin_Warrior = 6}, look = {45, 41}, say = {"Honor", "GoldenWoods5"}},
    {420, "W", {Goblin_Warrior = 22, Goblin_Spear = 22}},
    {480, "N", {Goblin_Warrior = 24},
     "SE", {Goblin_Pig = 31},
     "W", {Goblin_Bomb_Ground = 24},
     "CastleDoor", {Goblin_Warrior = 6}},
}
