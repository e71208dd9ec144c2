-- Bone canyon: slow is as good as dead.

require("shared/Level")

Level {
    gifts = {Tower_Ice_Lv1 = 2},
    pays = 80,
    say = {"Merchant", "BoneCanyon1"},
    {40, "Road", {Undead_SkeletonKnife_Lv1 = 13}},
    {80, "Road", {Undead_Dog = 8}, say = {"Honor", "BoneCanyon2"}},
    {120, "Road", {Undead_SkeletonKnife_Lv1 = 11, Undead_SkeletonBow_Lv1 = 7}},
    {165, "Road", {Undead_Dog = 12}},
    {210, "Road", {Undead_SkeletonKnife_Lv2 = 12, Special_GoldTruck = 1}, say = {"Merchant", "BoneCanyon3"}},
    {255, "Road", {Undead_FatMan = 4, Undead_SkeletonBow_Lv1 = 10}},
    {305, "Road", {Undead_Dog = 18}},
    {360, "Road", {Undead_SkeletonKnife_Lv2 = 14, Undead_FatMan = 4}},
}
