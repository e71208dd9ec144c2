-- The last stand: thieves are nearly inside, then no pause.

require("shared/Level")

Level {
    pays = 60,
    places = {Treasury = {10, 20}},
    {3, "Treasury", {Goblin_Skinny = 17}},
    drawn = {waves = 14, first = 40, every = 30, score = 76, more = 41, boss = "Boss_FireMaster"},
}
