import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import type { GatewayData } from '@/gateway-protocol/message';
import {
  readFlag,
  readItems,
  readNumber,
  readOptionalNumber,
  readText,
} from '@/gateway-protocol/read-values';

export function mapProducts(data: GatewayData): Product[] {
  return readItems(data).map((row) => ({
    productId: readText(row.product_id),
    productName: readText(row.product_name),
    exchangeId: readText(row.exchange_id),
    productClass: readText(row.product_class),
    volumeMultiple: readNumber(row.volume_multiple),
    priceTick: readNumber(row.price_tick),
    positionType: readText(row.position_type),
  }));
}

export function mapInstruments(data: GatewayData): Instrument[] {
  return readItems(data).map((row) => {
    const instrument: Instrument = {
      instrumentId: readText(row.instrument_id),
      instrumentName: readText(row.instrument_name),
      exchangeId: readText(row.exchange_id),
      productId: readText(row.product_id),
      productClass: readText(row.product_class),
      optionsType: readText(row.options_type),
      volumeMultiple: readNumber(row.volume_multiple),
      priceTick: readNumber(row.price_tick),
      expireDate: readText(row.expire_date),
      underlyingInstrumentId: readText(row.underlying_instrument_id),
      strikePrice: readNumber(row.strike_price),
      isTrading: readFlag(row.is_trading),
    };
    const maxLimitOrderVolume = readOptionalNumber(row.max_limit_order_volume) ?? 0;
    return maxLimitOrderVolume > 0 ? { ...instrument, maxLimitOrderVolume } : instrument;
  });
}
