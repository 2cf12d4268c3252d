import { setTimeout as delay } from 'node:timers/promises';
import type { Look } from './market-view';
import { marketRow } from './overview/market-row';

/** Requests are answered in between. */
const PAUSE_MS = 5;

/** Works out what every answer of the day rests on, month by month, so that nobody has to wait for it. */
export async function prepareDay(look: Look, signal: AbortSignal): Promise<void> {
  for (const product of look().market.products) {
    const view = look();
    marketRow(view, product);
    for (const series of view.market.series(product, view.at)) {
      await delay(PAUSE_MS);
      if (signal.aborted) return;
      view.market.chain(series, view.at);
    }
  }
}
