import { withBenchPage } from '../bench-page';
import type { Figure } from '../measure';
import type { WatchlistBench } from './page/main';

declare const bench: WatchlistBench;

const TICKS = 100;

/** A watchlist of 50 products, whose prices change one after the other. */
export function benchWatchlist(): Promise<Figure[]> {
  return withBenchPage('watchlist', async (page) => {
    const { own, others } = await page.evaluate((ticks) => bench.tick(ticks), TICKS);
    return [
      { name: 'Watchlist: components drawn in the row of a tick', value: own / TICKS, unit: '' },
      { name: 'Watchlist: components drawn in all other rows', value: others, unit: '' },
    ];
  });
}
