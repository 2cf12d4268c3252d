import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import type { SurfaceReply } from '@/http/volatility/volatility-contract';
import { startLocalService } from '@/local-market/service/local-service';
import { ServiceClient } from '@/local-market/service/testing/service-client';
import { parseDateTime } from '@/shared-core/clock';
import { watchWork, withBenchPage } from '../bench-page';
import type { Figure } from '../measure';
import type { SurfaceBench } from './page/main';

declare const bench: SurfaceBench;

const MORNING = parseDateTime('2026-03-18T10:48:23');
const REST_MS = 3000;
const ROUNDS = 10;
const STEPS = 4;

async function loadSurface(): Promise<SurfaceReply> {
  const dataFolder = mkdtempSync(join(tmpdir(), 'bench-surface-'));
  const service = await startLocalService({ dataFolder, now: () => MORNING, deliverSms: () => {} });
  try {
    return (await new ServiceClient(service).call('GET', 'volatility-surface/M')).result;
  } finally {
    await service.close();
    rmSync(dataFolder, { recursive: true, force: true });
  }
}

/** The surface of a product as users leave it on the desk, and what it gives back when it goes. */
export async function benchSurface(): Promise<Figure[]> {
  const reply = await loadSurface();
  return withBenchPage(
    'src/bench/surface/page',
    async (page) => {
      await page.evaluate((data) => bench.show(data), reply);
      // The first picture compiles what the graphics card needs.
      await page.evaluate(() => bench.settle());

      const readWork = await watchWork(page);
      const workOf = async (run: () => Promise<unknown>) => {
        const before = await readWork();
        await run();
        return (await readWork()) - before;
      };
      /** For one step, in the round in which other programs disturbed least. */
      const leastWork = async (run: () => Promise<unknown>) => {
        const rounds: number[] = [];
        for (let round = 0; round < ROUNDS; round++) rounds.push((await workOf(run)) / STEPS);
        return Math.min(...rounds);
      };
      const shown = await page.evaluate(() => bench.calls());
      const resting = await workOf(() => delay(REST_MS));
      const rested = await page.evaluate(() => bench.calls());
      const hovering = await leastWork(() => page.evaluate((times) => bench.hover(times), STEPS));
      await page.evaluate(() => bench.leave());
      const refreshing = await leastWork(() =>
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
