-- The mouth of a railway: its player whistles, and a train comes out. A battering one that gets through brings half of
-- the fare back; one full of powder isn't meant to.

function Init()
    LowAPI.UpdateCustomBtnInfo(Share.Host_InstanceID, {
        UID = "Whistle", Title = "Operate/Whistle", Icon = "Train_Hit",
        LuaCallback = "Whistle", CostType = "Gold", CostNum = 30, CD = 20,
    })
    LowAPI.UpdateCustomBtnInfo(Share.Host_InstanceID, {
        UID = "Powder", Title = "Operate/Powder", Icon = "Train_Boom",
        LuaCallback = "Powder", CostType = "Gold", CostNum = 120, CD = 60,
    })
end

function Whistle()
    CMD("SendUnit", "Train_Hit", 1)
end

function Powder()
    CMD("SendUnit", "Train_Boom", 1)
end

function OnTrainEnter(_, faction, kind)
    if kind == "Train_Hit" then CMD("Reward", "Gold", 15, "Influence", faction) end
end
