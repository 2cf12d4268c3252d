import type { MarketTick } from '../records/market-tick';

export interface CtpMarketBatch {
  /** At most one tick per instrument. */
  readonly ticks: readonly MarketTick[];
  /** The runtime has just dropped its market data: earlier ticks no longer hold. */
  readonly reset?: true;
  /** Instruments that nobody follows any more: the price last heard of them would only grow old. */
  readonly gone?: readonly string[];
}

/** A batch on its way to the windows: written once for all of them, and rows do not repeat their fields' names. */
export type MarketBatchText = string;

type Row = readonly (string | number | null)[];

const EVERY_FIELD: Readonly<Record<keyof MarketTick, true>> = {
  instrumentId: true,
  lastPrice: true,
  openPrice: true,
  preSettlementPrice: true,
  preClose: true,
  bidPrice1: true,
  bidVolume1: true,
  askPrice1: true,
  askVolume1: true,
  volume: true,
  openInterest: true,
  preOpenInterest: true,
  tradingDay: true,
  updateTime: true,
  updateMillisec: true,
  bidPrice2: true,
  bidVolume2: true,
  askPrice2: true,
  askVolume2: true,
  bidPrice3: true,
  bidVolume3: true,
  askPrice3: true,
  askVolume3: true,
  bidPrice4: true,
  bidVolume4: true,
  askPrice4: true,
  askVolume4: true,
  bidPrice5: true,
  bidVolume5: true,
  askPrice5: true,
  askVolume5: true,
};
const FIELDS = Object.keys(EVERY_FIELD) as (keyof MarketTick)[];

export function writeMarketBatch({ ticks, reset, gone }: CtpMarketBatch): MarketBatchText {
  return JSON.stringify([reset === true, ticks.map((tick) => FIELDS.map((field) => tick[field])), gone]);
}

export function readMarketBatch(text: MarketBatchText): CtpMarketBatch {
  const [reset, rows, gone] = JSON.parse(text) as [boolean, Row[], string[] | null];
  return { ticks: rows.map(readTick), ...(reset && { reset: true }), ...(gone && { gone }) };
}

function readTick(row: Row): MarketTick {
  const tick: Partial<Record<keyof MarketTick, string | number>> = {};
  for (let index = 0; index < FIELDS.length; index += 1) {
    const value = row[index];
    // What the exchange has not given stays absent.
    if (value !== null && value !== undefined) tick[FIELDS[index]!] = value;
  }
  return tick as unknown as MarketTick;
}
