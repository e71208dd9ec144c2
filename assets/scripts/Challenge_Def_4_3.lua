-- The drowned land: hardly ground for twelve houses.

require("shared/Level")

Level {
    gifts = {Gold = 200},
    drawn = {waves = 11, first = 50, every = 45, score = 18, more = 12, boss = "Boss_AirShip"},
}
