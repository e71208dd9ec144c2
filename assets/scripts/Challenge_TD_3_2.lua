-- Between the waters: little ground for towers.

require("shared/Level")

Level {
    pays = 80,
    drawn = {waves = 10, first = 15, every = 45, score = 56, more = 24},
}
