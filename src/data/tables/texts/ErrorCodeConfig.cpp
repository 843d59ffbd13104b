#include "data/tables/texts/ErrorCodeConfig.h"

#include "data/Goods.h"
#include "data/tables/reading/RowReader.h"

namespace korvale {

void ErrorCodeConfig::init(const XmlElement& root) {
    for (const XmlElement& row : rowsOf(root, "errorCodes"))
        texts_.put(readValue<std::int32_t>(row, "id"), readValue<std::string>(row, "describe"));
}

std::int32_t ErrorCodeConfig::errorCodeOfCurrency(std::int32_t currencyId) {
    switch (currencyId) {
        case goods::Diamonds:
            return ErrCode_Gold_Not_Enough;
        case goods::Euro:
            return ErrCode_Euro_Not_Enough;
        case goods::Energy:
            return ErrCode_Energy_Not_Enough;
        case goods::ScoutScore:
            return ErrCode_ScoutScore_Not_Enough;
        case goods::LadderScore:
            return ErrCode_HighLadder_Not_Enough;
        case goods::Stamina:
            return ErrCode_Stamina_Not_Enough;
        case goods::UnionContribution:
            return ErrCode_Contribution_Not_Enough;
        case goods::ContractGold:
            return ErrCode_ContractGold_Not_Enough;
        case goods::TransferGold:
            return ErrCode_TransfeGold_Not_Enough;
        default:
            throw std::runtime_error(fmt::format("此物品的消耗没有配置对应的 ErrorCode:{}", currencyId));
    }
}

}  // namespace korvale
