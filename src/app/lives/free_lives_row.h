/*
 * Declares the row that shows who offers a life and claims it when touched.
 */
#pragma once
#include "engine/core/component.h"
#include "net/sync/lives_messages.h"

namespace talmo {

class FreeLivesPopup;
class Text;

// One offered life.
class FreeLivesRow : public Component {
    COMPONENT(FreeLivesRow, Component);
    FIELD(Ref<Text>, nameTMP);

    // True from the request until its reply; AddOnClick ignores touches meanwhile.
    bool waitingResponse = false;

    void Init(const FreeLiveRowData& data, FreeLivesPopup& popup);
    void AddOnClick();  // takes it
    OPERATION(AddOnClick);

private:
    void Claim();
    static void Take(Ref<FreeLivesRow> row, bool success);

    FreeLiveRowData data_;
    Ref<FreeLivesPopup> popup_;
};

}  // namespace talmo
