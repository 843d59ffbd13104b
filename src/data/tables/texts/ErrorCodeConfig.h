#pragma once

#include "data/ErrorCodes.h"
#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>

namespace korvale {

// The text of every error code that the server may answer with.
class ErrorCodeConfig : public TableManager<ErrorCodeConfig> {
public:
    void init(const XmlElement& root);

    const Table<std::int32_t, std::string>& dic() const { return texts_; }
    // The code that says "not enough" of a currency; throws for goods that are none.
    static std::int32_t errorCodeOfCurrency(std::int32_t currencyId);
    // The same for goods of any kind.
    static std::int32_t errorCodeOfShortage(std::int32_t goodsId) {
        return goods::isCurrency(goodsId) ? errorCodeOfCurrency(goodsId) : errors::TooFew;
    }

private:
    Table<std::int32_t, std::string> texts_;
};

}  // namespace korvale
