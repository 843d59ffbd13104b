#pragma once

#include "data/ErrorCodes.h"
#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>

namespace korvale {

// The texts of the server's error codes.
class ErrorCodeConfig : public TableManager<ErrorCodeConfig> {
public:
    void init(const XmlElement& root);

    const Table<std::int32_t, std::string>& dic() const { return texts_; }
    // The error code for "not enough" of a currency. Throws if the id isn't a currency.
    static std::int32_t errorCodeOfCurrency(std::int32_t currencyId);
    // The error code for "not enough" of any goods.
    static std::int32_t errorCodeOfShortage(std::int32_t goodsId) {
        return goods::isCurrency(goodsId) ? errorCodeOfCurrency(goodsId) : errors::TooFew;
    }

private:
    Table<std::int32_t, std::string> texts_;
};

}  // namespace korvale
