#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace game {

/// One reward of a mail.
struct MailItemData {
    std::string item_id;       // of a content item, an equipment or a hero
    std::int32_t quantity = 0; // of an item
    std::int32_t rarity = 0;   // of an equipment
    REFLECT(MailItemData, item_id, quantity, rarity)
};

struct MailExtraDataModel {
    std::string title;
    std::string from; // the sender's name
    std::vector<MailItemData> items;
    std::int32_t trophy = 0;
    REFLECT(MailExtraDataModel, title, from, items, trophy)
};

/// One mail as the mailbox lists it.
struct MailDataModel {
    std::int32_t id = 0;
    bool claimed = false; // the rewards are with the player
    bool seen = false;
    MailExtraDataModel extra_data;
    std::int64_t created_time = 0; // Unix seconds
    REFLECT(MailDataModel, id, claimed, seen, extra_data, created_time)
};

/// One page of the mailbox.
struct ListMailBoxModel {
    std::int32_t offset = 0;
    std::int32_t limit = 0;
    std::int32_t total = 0; // of all pages
    std::vector<std::shared_ptr<MailDataModel>> data;
    REFLECT(ListMailBoxModel, offset, limit, total, data)
};

struct MailContentDataModel {
    std::string text;
    std::vector<MailItemData> items;
    std::string title;
    REFLECT(MailContentDataModel, text, items, title)
};

struct MailContentModel {
    MailContentDataModel data;
    std::int64_t created_time = 0; // Unix seconds
    REFLECT(MailContentModel, data, created_time)
};

/// One mail with its text.
struct MailDetailModel : MailDataModel {
    MailContentModel mail;
    REFLECT_DERIVED(MailDetailModel, MailDataModel, mail)
};

} // namespace game
