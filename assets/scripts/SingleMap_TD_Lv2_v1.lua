-- Bone canyon: slow is as good as dead.

require("shared/Level")

Level {
    gifts = {Tower_Ice_Lv1 = 2},
    pays = 80,
    say = {"Merchant", "BoneCanyon1"},
    {15, "Road", {Undead_SkeletonKnife_Lv1 = 13}},
    {80, "Road", {Undead_Dog = 8}, say = {"Honor", "BoneCanyon2"}},
    {120, "Road", {Undead_SkeletonKnife_Lv1 = 12, Undead_SkeletonBow_Lv1 = 7}},
    {165, "Road", {Undead_Dog = 13}},
    {210, "Road", {Undead_SkeletonKnife_Lv2 = 13, Special_GoldTruck = 1}, say = {"Merchant", "BoneCanyon3"}},
    {255, "Road", {Undead_FatMan = 5, Undead_SkeletonBow_Lv1 = 12}},
    {305, "Road", {Undead_Dog = 24}},
    {360, "Road", {Undead_SkeletonKnife_Lv2 = 20, Undead_FatMan = 6}},
}
