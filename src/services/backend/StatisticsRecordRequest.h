#pragma once
#include "core/Common.h"

namespace fg {

/// Tells the backend once that there is a new device: when, and by whose channel, but nothing about the device or its
/// owner. Only with a backend, and only after the player has read and accepted the privacy notes, which say so.
struct StatisticsRecordRequest {
    static void SendNewDeviceOnce();
};

}  // namespace fg
