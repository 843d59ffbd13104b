#pragma once

#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>

namespace korvale {

// The text of every error code that the server may answer with.
class ErrorCodeConfig : public TableManager<ErrorCodeConfig> {
public:
    static constexpr std::int32_t ErrCode_Gold_Not_Enough = 104;
    static constexpr std::int32_t ErrCode_Euro_Not_Enough = 105;
    static constexpr std::int32_t ErrCode_Energy_Not_Enough = 115;
    static constexpr std::int32_t ErrCode_HighLadder_Not_Enough = 130;
    static constexpr std::int32_t ErrCode_Stamina_Not_Enough = 134;
    static constexpr std::int32_t ErrCode_Contribution_Not_Enough = 138;
    static constexpr std::int32_t ErrCode_ScoutScore_Not_Enough = 146;
    static constexpr std::int32_t ErrCode_TransfeGold_Not_Enough = 301;
    static constexpr std::int32_t ErrCode_ContractGold_Not_Enough = 400;

    void init(const XmlElement& root);

    const Table<std::int32_t, std::string>& dic() const { return texts_; }
    // The code that says "not enough" of a currency; throws for goods that are none.
    static std::int32_t errorCodeOfCurrency(std::int32_t currencyId);

private:
    Table<std::int32_t, std::string> texts_;
};

}  // namespace korvale
