-- A small purse: no presents, no time.

require("shared/Level")

Level {
    drawn = {waves = 8, first = 30, every = 45, score = 12, more = 13},
}
