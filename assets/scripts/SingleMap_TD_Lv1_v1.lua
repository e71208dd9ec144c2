-- The long road: every kill pays, every leak costs.

require("shared/Level")

Level {
    home = {40, 51},
    pays = 60,
    say = {"Honor", "LongRoad1", "Honor", "LongRoad2"},
    {40, "Road", {Goblin_Skinny = 14}},
    {80, "Road", {Goblin_Skinny = 18}, look = {28, 11}, say = {"Honor", "LongRoad3"}},
    {120, "Road", {Goblin_Skinny = 13, Goblin_Spear = 7}},
    {160, "Road", {Goblin_Infentry = 13}},
    {205, "Road", {Goblin_Spear = 13, Goblin_Infentry = 7}},
    {250, "Road", {Goblin_Skinny = 30}},
    {300, "Road", {Goblin_Infentry = 13, Goblin_Spear = 13}},
}
