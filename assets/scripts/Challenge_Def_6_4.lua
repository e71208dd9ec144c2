-- The giant's island: three giants, and snipers for them; the third one ends it.

require("shared/Level")

Level {
    gifts = {Gold = 900, Tower_Sniper_Lv1 = 3},
    bosses = 3,
    drawn = {waves = 12, first = 50, every = 50, score = 12, more = 6, boss = "Boss_RockMan", bossEvery = 4},
}
