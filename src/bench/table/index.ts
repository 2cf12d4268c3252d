import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { preview, build as viteBuild } from 'vite';
import { findBrowser } from '@/desktop-shell/chromium/browser-path';
import type { Figure } from '../measure';
import type { TableBench } from './page/main';

declare const bench: TableBench;

/** Short rounds, of which the best counts: in some of them no other program gets in between. */
const ROUNDS = 20;
const ROUND_MS = 400;
/** Four rows a frame: as fast as a reader can still follow. */
const SCROLL_SPEED = 100;

const framesPerSecond = (times: number[]) =>
  (1000 * times.length) / times.reduce((sum, time) => sum + time, 0);

async function withPage<T>(run: (page: Page) => Promise<T>): Promise<T> {
  const outDir = await mkdtemp(join(tmpdir(), 'quorvane-table-bench-'));
  const config = {
    configFile: resolve('vite.config.ts'),
    root: resolve('src/bench/table/page'),
    publicDir: false as const,
    logLevel: 'warn' as const,
    build: { outDir, emptyOutDir: true },
    preview: { port: 0, host: '127.0.0.1' },
  };
  try {
    await viteBuild(config);
    const server = await preview(config);
    const browser = await chromium.launch({ executablePath: findBrowser() ?? undefined });
    try {
      const page = await browser.newPage({ viewport: { width: 1600, height: 900 } });
      await page.goto(server.resolvedUrls?.local[0] ?? '');
      await page.waitForSelector('tr[data-index]');
      return await run(page);
    } finally {
      await browser.close();
      await server.close();
    }
  } finally {
    await rm(outDir, { recursive: true, force: true });
  }
}

/** Reads the milliseconds that the page has computed so far, however busy the machine is besides. */
async function watchWork(page: Page): Promise<() => Promise<number>> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  return async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0);
  };
}

async function measureScrolling(page: Page): Promise<{ frames: number; work: number }> {
  const readWork = await watchWork(page);
  const rounds: { frames: number; work: number }[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const before = await readWork();
    const times = await page.evaluate(([time, speed]) => bench.scroll(time, speed), [
      ROUND_MS,
      SCROLL_SPEED,
    ] as const);
    rounds.push({ frames: framesPerSecond(times), work: ((await readWork()) - before) / times.length });
  }
  return {
    frames: Math.max(...rounds.map(({ frames }) => frames)),
    work: Math.min(...rounds.map(({ work }) => work)),
  };
}

/** 10,000 rows of 20 columns fill the screen, and 200 of their cells change ten times a second. */
export function benchTable(): Promise<Figure[]> {
  return withPage(async (page) => {
    const idle = await page.evaluate(() => bench.idle());
    const scrolls = await measureScrolling(page);
    const { changes, cellRenders, rowRenders } = await page.evaluate(() => bench.change(50));
    const sorts = await page.evaluate(() => bench.sort(11));
    const resizes = await page.evaluate(() => bench.resize(30));
    return [
      { name: 'Table standing still', value: framesPerSecond(idle), unit: 'frames/s' },
      { name: 'Table scrolling while its cells change', value: scrolls.frames, unit: 'frames/s' },
      { name: 'Work of the page for a scrolled frame', value: scrolls.work, unit: 'ms' },
      { name: 'Cells drawn for a changed cell', value: cellRenders / changes, unit: 'cells' },
      { name: 'Other cells drawn meanwhile', value: rowRenders, unit: 'cells' },
      { name: 'Sort 10,000 rows, click to picture', value: Math.min(...sorts), unit: 'ms' },
      { name: 'Column resized by a step, to the picture', value: Math.min(...resizes), unit: 'ms' },
    ];
  });
}
