-- Four gates: each wave comes out of all of them.

require("shared/Level")

Level {
    gifts = {Gold = 500},
    drawn = {waves = 12, first = 50, every = 50, score = 15, more = 9, isFromAll = true},
}
