export interface CategoryEntry {
  readonly type: string;
  readonly name: string;
}

export const CategoryEnum = Object.freeze({
  BULLISH: { type: 'bullish', name: '看涨' },
  BEARISH: { type: 'bearish', name: '看跌' },
  NEUTRAL: { type: 'neutral', name: '震荡' },
  DIRECTIONAL: { type: 'directional', name: '趋势' },
  INCOME: { type: 'income', name: '稳定收入' },
  CALENDAR: { type: 'calendar', name: '日历' },
} as const satisfies Record<string, CategoryEntry>);

/** How the market is expected to move; a directional view expects a large move either way. */
export const Sentiment = {
  VeryBearish: 0,
  Bearish: 1,
  Neutral: 2,
  Directional: 3,
  Bullish: 4,
  VeryBullish: 5,
} as const;
export type Sentiment = (typeof Sentiment)[keyof typeof Sentiment];
