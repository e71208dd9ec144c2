-- The last stand: thieves are nearly inside, then no pause.

require("shared/Level")

Level {
    say = {"Honor", "Thieves"},
    pays = 120,
    places = {Treasury = {9, 18}},
    {3, "Treasury", {Goblin_Pig = 12}},
    drawn = {waves = 14, first = 40, every = 30, score = 38, more = 8, boss = "Boss_FireMaster"},
}
