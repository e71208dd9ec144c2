-- The drowned land: hardly ground for twelve houses, but two hooks in the water, and snipers who shoot across it.

require("shared/Level")

Level {
    gifts = {Gold = 500, Tower_Sniper_Lv1 = 3},
    drawn = {waves = 11, first = 50, every = 50, score = 14, more = 8, boss = "Boss_AirShip"},
}
