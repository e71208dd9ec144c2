/*
 * Checks how a typed address and port become a LanHostInfo, and how the dialog reports and
 * remembers one. The first test calls Read directly with a table of inputs, and the second goes
 * through the window three times with the same storage.
 */
#include "dialogs/lan/JoinByIpDialog.h"

#include "engine/TempFolder.h"
#include "engine/files/Storage.h"
#include "ui/DialogWorld.h"

namespace fg {
namespace {

TEST(JoinByIpDialog, ReadsWhatPeopleTypeAndPaste) {
    struct Case {
        const char *address, *port, *host;
        int readPort;
    };
    // A port in the address beats the port field, so 7790 wins over 7778. An empty, unreadable or
    // too large port (70000 is above 65535) becomes 7777, and so does a bare colon at the end.
    // Several colons, as in fe80::1, belong to the host.
    const Case cases[] = {
        {"192.168.0.5", "7778", "192.168.0.5", 7778},      {" 192.168.0.5 \n", "", "192.168.0.5", 7777},
        {"192.168.0.5:7790", "7778", "192.168.0.5", 7790}, {"annas-laptop", "70000", "annas-laptop", 7777},
        {"annas-laptop:", "7778", "annas-laptop", 7777},   {"fe80::1", "7778", "fe80::1", 7778},
        {"192.168.0.5", "seven", "192.168.0.5", 7777},     {":7777", "7777", "", 7777},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.address);
        const LanHostInfo host = JoinByIpDialog::Read(one.address, one.port);
        EXPECT_EQ(host.host, one.host);
        EXPECT_EQ(host.port, one.readPort);
        EXPECT_EQ(host.isFound, !host.host.empty());
    }
}

TEST(JoinByIpDialog, RemembersTheLastAddressAndTellsWhenThePlayerLeaves) {
    TempFolder folder;
    Storage storage{folder.path};
    DialogWorld ui;
    Trackable owner;
    std::vector<LanHostInfo> results;
    for (const char* button : {"OkBtn", "CloseBtn"}) {
        JoinByIpDialog::Open({&owner, [&](const LanHostInfo& host) { results.push_back(host); }});
        ui.Run(0.3f);
        // Text is typed in the first round only. The second leaves by CloseBtn, which still calls
        // back, with a host that isn't found.
        if (results.empty()) {
            ui.TapNode("JoinByIp/Core/InputTF_IP");
            ui.queue.Push(TextEvent{.text = "10.0.0.7:7780"});
            ui.Frame();
        }
        ui.TapNode(std::string("JoinByIp/Core/") + button);
        ui.Run(0.5f);
    }
    ASSERT_EQ(results.size(), 2u);
    EXPECT_EQ(results[0].ToText(), "TCP://10.0.0.7:7780");
    EXPECT_FALSE(results[1].isFound);

    // The address was typed as one text and returns split over both fields. Closing the window in
    // between didn't wipe it.
    JoinByIpDialog::Open({});
    ui.Run(0.3f);
    EXPECT_EQ(ui.scenes.Find("JoinByIp/Core/InputTF_IP/Area/Label")->Get<Text>()->GetText(), "10.0.0.7");
    EXPECT_EQ(ui.scenes.Find("JoinByIp/Core/Port/InputTF_Port/Area/Label")->Get<Text>()->GetText(), "7780");
}

}  // namespace
}  // namespace fg
