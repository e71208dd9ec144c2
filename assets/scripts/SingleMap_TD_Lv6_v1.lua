-- The dragon's back: the fallen change sides.

require("shared/Level")

Level {
    gifts = {Tower_Curse_Lv1 = 1},
    pays = 200,
    say = {"Honor", "DragonsBack1", "Merchant", "DragonsBack2"},
    {40, "Road", {Goblin_Warrior = 14}},
    {85, "Road", {Goblin_Big = 7, Goblin_Bolt = 7}},
    {130, "Road", {Env_Dragon_Fire_NavGround = 1, Goblin_Bee_NavGround = 9}, say = {"Honor", "DragonsBack3"}},
    {180, "Road", {Goblin_Purple = 10}},
    {230, "Road", {Goblin_Truck = 2, Special_GoldTruck = 1}},
    {280, "Road", {Env_Dragon_Ice_NavGround = 1, Goblin_AirCraft_NavGround = 5}},
    {330, "Road", {Goblin_Warrior_RedEye = 6, Goblin_Witcher = 4}},
    {380, "Road", {Goblin_Robot = 4}},
    {430, "Road", {Env_Dragon_Poison_NavGround = 1, Goblin_Bee_NavGround = 11}},
    {490, "Road", {Goblin_Tank = 3, Goblin_Purple = 6}},
    {550, "Road", {Env_Dragon_Fire_NavGround = 1, Env_Dragon_Ice_NavGround = 1, Env_Dragon_Poison_NavGround = 1}},
    {610, "Road", {Goblin_Bee_NavGround = 12}},
}
