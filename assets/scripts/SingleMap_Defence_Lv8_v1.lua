-- The great forest: go out and pull the totems down.

require("shared/Level")

Level {
    gifts = {Barrack_Priest_Lv1 = 1, Gold = 450},
    home = {58, 56},
    places = {Totem = "Goblin_Totem"},
    say = {"Merchant", "GreatForest1"},
    {50, "E", {Undead_SkeletonKnife_Lv1 = 14}},
    {100, "S", {Undead_Dog = 12}},
    {150, "Totem", {Undead_SkeletonKnife_Lv1 = 13, Undead_SkeletonBow_Lv1 = 7}, look = {74, 88},
     say = {"Honor", "GreatForest2", "Honor", "GreatForest3"}},
    {200, "Totem", {Undead_Dog = 22}},
    {255, "Totem", {Undead_SkeletonKnife_Lv2 = 16}},
    {310, "Totem", {Undead_FatMan = 4, Undead_SkeletonBow_Lv1 = 9}},
    {365, "Totem", {Undead_SkeletonKnife_Lv2 = 9, Undead_SkeletonBow_Lv2 = 6}},
    {425, "Totem", {Undead_Dog = 17, Undead_FatMan = 4}},
    {485, "Totem", {Undead_FatMan = 5, Undead_SkeletonBow_Lv2 = 8}},
    {550, "S", {Undead_SkeletonKnife_Lv3 = 8}, "W", {Undead_Dog = 14}},
    {615, "N", {Boss_FireMaster = 1, Undead_FireMaster_Tiny = 5}, say = {"Postman", "GreatForest4"}},
    {670, "E", {Undead_Dog = 8}},
}

-- A totem, north of the castle. It spreads by itself, until somebody pulls it down.
local begin = Init

function Init()
    begin()
    CMD("Wait", "Delay", 60)
    CMD("UnitStartPos", "Pos", 74, 88)
    CMD("SendUnit_Guard", "Goblin_Totem", 1)
end
