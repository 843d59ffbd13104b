/*
 * Stores the server's error texts by id and maps each currency to the code that reports a shortage
 * of it.
 */
#include "data/tables/texts/ErrorCodeConfig.h"

#include "data/tables/reading/RowReader.h"

namespace korvale {

void ErrorCodeConfig::init(const XmlElement& root) {
    for (const XmlElement& row : rowsOf(root, "errorCodes"))
        texts_.put(readValue<std::int32_t>(row, "id"), readValue<std::string>(row, "describe"));
}

std::int32_t ErrorCodeConfig::errorCodeOfCurrency(std::int32_t currencyId) {
    switch (currencyId) {
        case goods::Diamonds:
            return errors::NoDiamonds;
        case goods::Euro:
            return errors::NoEuro;
        case goods::Energy:
            return errors::NoEnergy;
        case goods::ScoutScore:
            return errors::NoScoutScore;
        case goods::LadderScore:
            return errors::NoLadderScore;
        case goods::Stamina:
            return errors::NoStamina;
        case goods::UnionContribution:
            return errors::NoContribution;
        case goods::ContractGold:
            return errors::NoContractGold;
        case goods::TransferGold:
            return errors::NoTransferGold;
        default:
            // Also reached through errorCodeOfShortage when isCurrency accepts an id that has no
            // case above. A new currency therefore needs a case here as well, or reporting its
            // shortage throws instead of giving a code.
            throw std::runtime_error(fmt::format("此物品的消耗没有配置对应的 ErrorCode:{}", currencyId));
    }
}

}  // namespace korvale
