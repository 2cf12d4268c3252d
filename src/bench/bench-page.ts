import { resolve } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { preview, build as viteBuild } from 'vite';
import { findBrowser } from '@/desktop-shell/chromium/browser-path';
import { watchWork } from './page-work';
import { withFolder } from './with-folder';

/** What every page with rows offers under the name `bench`. */
interface ScrollBench {
  /** Yields the times between the frames. */
  readonly scroll: (milliseconds: number, pixelsPerFrame: number) => Promise<number[]>;
}

declare const bench: ScrollBench;

/** Short rounds, of which the best counts: in some of them no other program gets in between. */
const ROUNDS = 20;
const ROUND_MS = 400;
/** Four rows a frame: as fast as a reader can still follow. */
const SCROLL_SPEED = 100;

/** Builds the page of a group and opens it in the app's browser; `run` begins when it shows rows, or what else it is made of. */
export const withBenchPage = <T>(
  group: string,
  run: (page: Page) => Promise<T>,
  content = 'tr[data-index]',
): Promise<T> =>
  withFolder(async (outDir) => {
    const config = {
      configFile: resolve('vite.config.ts'),
      root: resolve('src/bench'),
      publicDir: false as const,
      logLevel: 'warn' as const,
      define: { 'import.meta.env.BENCH_PAGE': JSON.stringify(`./${group}/page/main`) },
      build: { outDir, emptyOutDir: true },
      preview: { port: 0, host: '127.0.0.1' },
    };
    await viteBuild(config);
    const server = await preview(config);
    const browser = await chromium.launch({ executablePath: findBrowser() ?? undefined });
    try {
      const page = await browser.newPage({ viewport: { width: 1600, height: 900 } });
      page.on('pageerror', (error) => console.error(`On the page: ${error.message}`));
      await page.goto(server.resolvedUrls?.local[0] ?? '');
      await page.waitForSelector(content);
      return await run(page);
    } finally {
      await browser.close();
      await server.close();
    }
  });

export const framesPerSecond = (times: number[]) =>
  (1000 * times.length) / times.reduce((sum, time) => sum + time, 0);

/** Lets the page scroll while it is busy with the market. */
export async function measureScrolling(page: Page): Promise<{ frames: number; work: number }> {
  const workOf = await watchWork(page);
  const scroll = () =>
    page.evaluate(([time, speed]) => bench.scroll(time, speed), [ROUND_MS, SCROLL_SPEED] as const);
  const rounds: { frames: number; work: number }[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const { result: times, work } = await workOf(scroll);
    rounds.push({ frames: framesPerSecond(times), work: work / times.length });
  }
  return {
    frames: Math.max(...rounds.map(({ frames }) => frames)),
    work: Math.min(...rounds.map(({ work }) => work)),
  };
}
