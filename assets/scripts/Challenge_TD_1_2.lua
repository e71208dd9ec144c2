-- Nobody gets through: one life.

require("shared/Level")

Level {
    say = {"Honor", "Thieves"},
    pays = 140,
    places = {Treasury = {9, 41}},
    {3, "Treasury", {Goblin_Pig = 19}},
    drawn = {waves = 9, first = 60, every = 45, score = 24, more = 14},
}
