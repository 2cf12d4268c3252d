import { measureScrolling, withBenchPage } from '../bench-page';
import type { Figure } from '../measure';
import type { OrdersBench } from './page/main';

declare const bench: OrdersBench;

/** 10,000 orders beside 10,000 trades, while 5000 quotes a second arrive. */
export function benchOrders(): Promise<Figure[]> {
  return withBenchPage('orders', async (page) => {
    const scrolls = await measureScrolling(page);
    const changed = await page.evaluate(() => bench.quote(2000));
    const reports = await page.evaluate(() => bench.report(20));
    return [
      { name: 'Orders and trades scrolling in a busy market', value: scrolls.frames, unit: 'frames/s' },
      { name: 'Work of the page for a scrolled frame', value: scrolls.work, unit: 'ms' },
      { name: 'Cells of orders and trades drawn by 10,000 quotes', value: changed.tables, unit: 'cells' },
      { name: 'Cells of 40 live prices drawn by them', value: changed.prices, unit: 'cells' },
      { name: 'One more lot of an order, to the picture', value: Math.min(...reports), unit: 'ms' },
    ];
  });
}
