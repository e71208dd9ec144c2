#include "support/Program.h"

namespace fg {
namespace {

/// Opens, stacks, covers, answers, writes in two languages and closes everything, with a finger, also in a pause.
constexpr const char* kTour = R"(
enter showcase widgets
until 3 tree Btn_Window
tap Btn_Window
until 1 tree "Window 1"
wait 0.2
tap Window1/Core/Btn_More
until 1 tree "Window 2"
wait 0.2
tap Btn_Ask
until 1 tree "Shall the old map"
wait 0.2
tap CancelBtn
wait 0.2
tap Btn_Ask
wait 0.2
tap Confirm/Core/OkBtn
until 1 tree "Window 1"
wait 0.2
key Escape
wait 0.3

tap Btn_Name
wait 0.2
type "Hill fort 山寨"
tap Btn_OK
until 1 tree "Hill fort 山寨"
wait 0.2

tap Btn_Rename
wait 0.2
tap Btn_OK
until 1 tree "Old map"
wait 0.2

tap Switch
tap Btn_Text
wait 0.2
tap Btn_Edit
type "长文本 and more"
tap Btn_Done
until 1 tree "长文本 and more"
tap TextEdit/Core/CloseBtn
wait 0.2
tap Confirm/Core/OkBtn
wait 0.3
until 1 tree "长文本 and more"
tap Switch

tap Btn_Wait
until 1 tree "One moment"
wait 2
tap Tab_Hard
tree
quit
)";

TEST(WidgetShowcaseTest, EverythingOpensAnswersAndCloses) {
    ProgramResult result = PlayProgram(kTour);
    EXPECT_EQ(result.exitCode, 0) << result.complaints;
    EXPECT_EQ(result.complaints, "");
    for (const char* dialog : {"Window1", "Confirm", "TextInput", "TextEdit", "InputBlock"})
        EXPECT_EQ(result.output.find(std::string("\n") + dialog), std::string::npos) << dialog << " is still open";
}

}  // namespace
}  // namespace fg
