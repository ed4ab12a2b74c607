/*
 * Shows the total experience of the edited level and a row for each entry of the check, marking
 * those that fall short. The counting is done only while the popup is open.
 */
#include "editor/screen/create_map_exp_popup.h"

#include "editor/document/experience_check.h"

namespace talmo {

DESCRIBE(CreateMapExpPopup)

void CreateMapExpPopup::ShowHide() {
    content->SetActive(!content->IsActiveSelf());
    if (content->IsActive()) ExperienceCheck(CreateMapData::Instance()).CheckValidMap();
}

void CreateMapExpPopup::OnUpdate() {
    if (!content->IsActive() || std::exchange(changes_, CreateMapData::Instance().Changes()) == changes_) return;
    const ExperienceCheck check(CreateMapData::Instance());
    titleTmp->text = "Tổng exp (" + std::to_string(check.total) + ")";
    while (rows->ChildCount() < int(check.rows.size())) Instantiate(*row, rows);
    // Rows are reused and never destroyed: after 5 rows, a check with 3 hides the last two.
    for (int i = 0; i < rows->ChildCount(); ++i) {
        GameObject& shown = *rows->Child(i);
        shown.SetActive(i < int(check.rows.size()));
        if (!shown.IsActiveSelf()) continue;
        shown.GetComponent<Box>()->style = check.rows[i].missing ? "editor_short" : "editor_enough";
        shown.GetComponentInChildren<Text>()->text = check.rows[i].Text();
    }
}

}  // namespace talmo
