import type { ChartBar } from '../../../shared/candles/loader/bars-feed';

/** What bars have to show beside their prices. */
export interface BarsContent {
  hasVolume: boolean;
  hasIv: boolean;
}

/** A line needs two points. */
export const contentOf = (bars: readonly ChartBar[]): BarsContent => ({
  hasVolume: bars.some(({ volume = 0 }) => volume > 0),
  hasIv: bars.filter(({ iv }) => iv !== undefined).length > 1,
});
