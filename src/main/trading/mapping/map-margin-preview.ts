import type { OrderMarginPreview } from '@/ctp-trading/requests/margin-preview';
import type { GatewayData } from '@/gateway-protocol/message';
import { readFlag, readPlainNumber, readRecords, readText } from '@/gateway-protocol/read-values';

export function mapOrderMarginPreview(data: GatewayData): OrderMarginPreview {
  return {
    available: readFlag(data.available),
    totalMargin: readPlainNumber(data.total_margin),
    exchangeMarginAvailable: readFlag(data.exchange_margin_available),
    exchangeTotalMargin: readPlainNumber(data.exchange_total_margin),
    partial: readFlag(data.partial),
    note: readText(data.note),
    legs: readRecords(data.legs).map((leg) => ({
      legId: readText(leg.leg_id),
      instrumentId: readText(leg.instrument_id),
      available: readFlag(leg.available),
      perUnitMargin: readPlainNumber(leg.per_unit_margin),
      totalMargin: readPlainNumber(leg.total_margin),
      exchangeMarginAvailable: readFlag(leg.exchange_margin_available),
      exchangePerUnitMargin: readPlainNumber(leg.exchange_per_unit_margin),
      exchangeTotalMargin: readPlainNumber(leg.exchange_total_margin),
      optionRoyalty: readPlainNumber(leg.option_royalty),
      source: readText(leg.source),
      note: readText(leg.note),
    })),
  };
}
