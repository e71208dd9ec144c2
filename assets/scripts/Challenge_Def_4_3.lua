-- The drowned land: hardly ground for twelve houses, but two hooks in the water.

require("shared/Level")

Level {
    gifts = {Gold = 300},
    drawn = {waves = 11, first = 50, every = 50, score = 14, more = 9, boss = "Boss_AirShip"},
}
