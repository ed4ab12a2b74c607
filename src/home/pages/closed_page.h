#pragma once
#include "engine/core/words.h"
#include "home/pages/page_manager.h"

namespace talmo {

// A page that opens at a later level. It shows what waits there, and when.
class ClosedPage : public PageBase {
    COMPONENT(ClosedPage, PageBase);
    FIELD(Ref<GameObject>, lock);
    FIELD(Ref<Text>, words);

protected:
    void OnEnable() override;
    virtual int UnlockLevel() const { return 0; }
    virtual Words Invitation() const { return {}; }
};

class RankingPage : public ClosedPage {
    COMPONENT(RankingPage, ClosedPage);

protected:
    int UnlockLevel() const override;
    Words Invitation() const override;
};

}  // namespace talmo
