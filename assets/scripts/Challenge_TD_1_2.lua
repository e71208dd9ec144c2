-- Nobody gets through: one life.

require("shared/Level")

Level {
    pays = 60,
    places = {Treasury = {9, 39}},
    {3, "Treasury", {Goblin_Skinny = 19}},
    drawn = {waves = 9, first = 60, every = 45, score = 38, more = 19},
}
