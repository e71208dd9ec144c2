-- The dragon's back: the fallen change sides.

require("shared/Level")

Level {
    gifts = {Tower_Curse_Lv1 = 1},
    pays = 140,
    say = {"Honor", "DragonsBack1", "Merchant", "DragonsBack2"},
    {40, "Road", {Goblin_Warrior = 16}},
    {85, "Road", {Goblin_Big = 8, Goblin_Bolt = 8}},
    {130, "Road", {Env_Dragon_Fire_NavGround = 1, Goblin_Bee_NavGround = 12}, say = {"Honor", "DragonsBack3"}},
    {180, "Road", {Goblin_Purple = 16}},
    {230, "Road", {Goblin_Truck = 4, Special_GoldTruck = 1}},
    {280, "Road", {Env_Dragon_Ice_NavGround = 2, Goblin_AirCraft_NavGround = 11}},
    {330, "Road", {Goblin_Warrior_RedEye = 18, Goblin_Witcher = 9}},
    {380, "Road", {Goblin_Robot = 11}},
    {430, "Road", {Env_Dragon_Poison_NavGround = 3, Goblin_Bee_NavGround = 22}},
    {490, "Road", {Goblin_Tank = 10, Goblin_Purple = 12}},
    {550, "Road", {Env_Dragon_Fire_NavGround = 2, Env_Dragon_Ice_NavGround = 2, Env_Dragon_Poison_NavGround = 2}},
}
