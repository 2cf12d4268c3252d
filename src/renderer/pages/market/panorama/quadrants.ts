import type { Corner } from '../../../shared/market-parts/quadrant/QuadrantFrame';

interface Quadrant {
  corner: Corner;
  title: string;
  meaning: string;
  /** How the tip of a product there reads. */
  direction: string;
}

export const MARKET_QUADRANTS = {
  px_down_iv_up: {
    corner: 'top-left',
    title: '价跌 · 波升',
    meaning: '下跌趋势加强',
    direction: '避险需求升温',
  },
  px_up_iv_up: {
    corner: 'top-right',
    title: '价涨 · 波升',
    meaning: '上涨趋势加强',
    direction: '波动预期抬升',
  },
  px_down_iv_down: {
    corner: 'bottom-left',
    title: '价跌 · 波降',
    meaning: '下跌趋势减弱',
    direction: '跌势中波动回落',
  },
  px_up_iv_down: {
    corner: 'bottom-right',
    title: '价涨 · 波降',
    meaning: '上涨趋势减弱',
    direction: '涨势中波动回落',
  },
} as const satisfies Record<string, Quadrant>;

/** What stands still counts as rising. */
export const describeMarketReading = (priceChange: number, volatilityChange: number): string =>
  MARKET_QUADRANTS[`px_${priceChange >= 0 ? 'up' : 'down'}_iv_${volatilityChange >= 0 ? 'up' : 'down'}`]
    .direction;
