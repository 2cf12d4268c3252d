type Level = 2 | 3 | 4 | 5;
type Side = 'bid' | 'ask';

/** Levels two to five, where the exchange gives them. */
export type MarketDepth = {
  readonly [Field in `${Side}${'Price' | 'Volume'}${Level}`]?: number;
};

/** One instrument's quote. A missing price of the first level reads as 0. */
export interface MarketTick extends MarketDepth {
  readonly instrumentId: string;
  readonly lastPrice: number;
  readonly openPrice: number;
  readonly preSettlementPrice: number;
  readonly preClose: number;
  readonly bidPrice1: number;
  readonly bidVolume1: number;
  readonly askPrice1: number;
  readonly askVolume1: number;
  readonly volume: number;
  readonly openInterest: number;
  readonly preOpenInterest?: number;
  /** YYYYMMDD */
  readonly tradingDay?: string;
  /** HH:MM:SS at the exchange. */
  readonly updateTime?: string;
  readonly updateMillisec?: number;
}
