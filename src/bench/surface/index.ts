import { setTimeout as delay } from 'node:timers/promises';
import type { SurfaceReply } from '@/http/volatility/volatility-contract';
import { ServiceClient } from '@/local-market/service/testing/service-client';
import { withBenchPage } from '../bench-page';
import { withService } from '../busy-morning';
import type { Figure } from '../measure';
import { usualWork, watchWork } from '../page-work';
import type { SurfaceBench } from './page/main';

declare const bench: SurfaceBench;

const REST_MS = 3000;
const STEPS = 4;

const loadSurface = (): Promise<SurfaceReply> =>
  withService(
    async (service) => (await new ServiceClient(service).call('GET', 'volatility-surface/M')).result,
  );

/** The surface of a product as users leave it on the desk, and what it gives back when it goes. */
export async function benchSurface(): Promise<Figure[]> {
  const reply = await loadSurface();
  return withBenchPage(
    'surface',
    async (page) => {
      await page.evaluate((data) => bench.show(data), reply);
      // The first picture compiles what the graphics card needs.
      await page.evaluate(() => bench.settle());

      const workOf = await watchWork(page);
      const shown = await page.evaluate(() => bench.calls());
      const { work: resting } = await workOf(() => delay(REST_MS));
      const rested = await page.evaluate(() => bench.calls());
      const hovering = await usualWork(page, STEPS, () =>
        page.evaluate((times) => bench.hover(times), STEPS),
      );
      await page.evaluate(() => bench.leave());
      const refreshing = await usualWork(page, STEPS, () =>
        page.evaluate(([data, times]) => bench.refresh(data, times), [reply, STEPS] as const),
      );
      const refreshed = await page.evaluate(() => bench.calls());
      await page.evaluate(() => bench.remove());
      const removed = await page.evaluate(() => bench.calls());
      return [
        { name: 'Frames drawn while nobody moves it', value: rested.frames - shown.frames, unit: 'frames' },
        { name: 'Work of the page meanwhile', value: (resting * 1000) / REST_MS, unit: 'ms/s' },
        { name: 'Work for a move of the pointer', value: hovering, unit: 'ms' },
        { name: 'Work for new data', value: refreshing, unit: 'ms' },
        { name: 'Buffers more after all that', value: refreshed.buffers - shown.buffers, unit: 'buffers' },
        { name: 'Buffers left when it is gone', value: removed.buffers, unit: 'buffers' },
        { name: 'Drawing contexts left', value: removed.contexts, unit: 'contexts' },
      ];
    },
    '#root',
  );
}
