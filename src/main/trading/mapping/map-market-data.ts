import type { MarketDepth, MarketTick } from '@/ctp-trading/records/market-tick';
import type { GatewayData } from '@/gateway-protocol/message';
import { readNumber, readOptionalNumber, readText } from '@/gateway-protocol/read-values';

const DEPTH_LEVELS = [2, 3, 4, 5] as const;

type Changeable<T> = { -readonly [Field in keyof T]: T[Field] };

/** Levels two to five; a volume counts only beside its price. */
export function depthFields(data: GatewayData): MarketDepth {
  const depth: Changeable<MarketDepth> = {};
  for (const level of DEPTH_LEVELS) {
    for (const side of ['bid', 'ask'] as const) {
      const price = readOptionalNumber(data[`${side}_price${level}`]);
      if (price === undefined) continue;
      depth[`${side}Price${level}`] = price;
      const volume = readOptionalNumber(data[`${side}_volume${level}`]);
      if (volume !== undefined) depth[`${side}Volume${level}`] = volume;
    }
  }
  return depth;
}

export function mapMarketData(data: GatewayData): MarketTick | null {
  const instrumentId = readText(data.instrument_id);
  if (!instrumentId) return null;
  const tick: Changeable<MarketTick> = {
    instrumentId,
    lastPrice: readNumber(data.last_price),
    openPrice: readNumber(data.open_price),
    preSettlementPrice: readNumber(data.pre_settlement_price),
    preClose: readNumber(data.pre_close_price ?? data.pre_close),
    bidPrice1: readNumber(data.bid_price1),
    bidVolume1: readNumber(data.bid_volume1),
    askPrice1: readNumber(data.ask_price1),
    askVolume1: readNumber(data.ask_volume1),
    ...depthFields(data),
    volume: readNumber(data.volume),
    openInterest: readNumber(data.open_interest ?? data.openInterest),
  };
  const preOpenInterest = readOptionalNumber(data.pre_open_interest);
  if (preOpenInterest !== undefined) tick.preOpenInterest = preOpenInterest;
  const tradingDay = readText(data.trading_day).trim();
  if (/^\d{8}$/.test(tradingDay) && tradingDay !== '00000000') tick.tradingDay = tradingDay;
  const updateTime = readText(data.update_time).trim();
  if (/^\d{2}:\d{2}:\d{2}$/.test(updateTime)) tick.updateTime = updateTime;
  const updateMillisec = readOptionalNumber(data.update_millisec);
  if (updateMillisec !== undefined) tick.updateMillisec = updateMillisec;
  return tick;
}
