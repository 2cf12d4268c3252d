import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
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
      await page.evaluate(() => bench.rest(1000));

      const readWork = await watchWork(page);
      const [before, work] = [await page.evaluate(() => bench.calls()), await readWork()];
      await page.evaluate((time) => bench.rest(time), REST_MS);
      const [after, workAfter] = [await page.evaluate(() => bench.calls()), await readWork()];

      const hovers = await page.evaluate(() => bench.hover(20));
      await page.evaluate(() => bench.leave());
      const refreshes = await page.evaluate((data) => bench.refresh(data, 10), reply);
      await page.evaluate(() => bench.rest(100));
      const full = await page.evaluate(() => bench.calls());
      await page.evaluate(() => bench.remove());
      const empty = await page.evaluate(() => bench.calls());
      const seconds = REST_MS / 1000;
      return [
        { name: 'Frames drawn while nobody moves it', value: after.frames - before.frames, unit: 'frames' },
        { name: 'Work of the page meanwhile', value: (workAfter - work) / seconds, unit: 'ms/s' },
        { name: 'Pointer moved, to the picture', value: Math.min(...hovers), unit: 'ms' },
        { name: 'New data, to the picture', value: Math.min(...refreshes), unit: 'ms' },
        {
          name: 'Buffers and textures kept after ten new data',
          value: full.buffers + full.textures - after.buffers - after.textures,
          unit: 'objects',
        },
        {
          name: 'Buffers and textures left after its removal',
          value: empty.buffers + empty.textures,
          unit: 'objects',
        },
      ];
    },
    '#root',
  );
}
