#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/PointerEvents.h"

#include <string>
#include <vector>

namespace game {

/// Opens the links in the text on its object, which must hear pointers: the first one opens the first of `links`.
class LinkHandlerForText final : public engine::Component, public engine::IPointerClick {
public:
    struct LinkDefine {
        std::string code; // a name for who edits the layout
        std::string link;
        REFLECT(LinkDefine, code, link)
    };
    std::vector<LinkDefine> links;
    REFLECT(LinkHandlerForText, links)

    void OnPointerClick(const engine::Pointer& pointer) override;
};

} // namespace game
