import type { Browser, Page } from 'playwright-core';
import { signIn, startTerminal, type Terminal } from '../../../e2e/terminal';
import { traceTasks } from '../market/trace-tasks';
import type { Figure } from '../measure';

interface Scene {
  readonly name: string;
  readonly hash: string;
  /** What brings all figures of the page. */
  readonly request: string;
  /** There when the page shows them. */
  readonly content: string;
}

const SCENES: readonly Scene[] = [
  {
    name: 'Volatility cloud',
    hash: '#/volatility/cloud',
    request: 'surfacemap',
    content: '[data-product-id]',
  },
  {
    name: 'Volatility overview',
    hash: '#/volatility/overview',
    request: 'skewmap',
    content: 'article canvas',
  },
];
const ROUNDS = 5;
const START = 10 * 60 + 40;
const SETTLED_MS = 1500;

/** The longest task of the page while something is done there and for a while after it. */
async function longestTask(browser: Browser, page: Page, run: () => Promise<unknown>): Promise<number> {
  const endTrace = await traceTasks(browser, 'bench');
  await page.evaluate(() => performance.mark('bench'));
  await run();
  await page.waitForTimeout(SETTLED_MS);
  return endTrace();
}

const median = (values: number[]) => values.toSorted((a, b) => a - b)[values.length >> 1] ?? Number.NaN;

async function benchScene({ browser, moveTo }: Terminal, page: Page, scene: Scene, start: number) {
  const opening = await longestTask(browser, page, async () => {
    await page.evaluate((hash) => {
      location.hash = hash;
    }, scene.hash);
    await page.locator(scene.content).first().waitFor();
  });
  const refreshes: number[] = [];
  for (let round = 1; round <= ROUNDS; round++) {
    const minute = start + round;
    refreshes.push(
      await longestTask(browser, page, async () => {
        const answered = page.waitForResponse((response) => response.url().includes(scene.request));
        // The market has moved on, and the page finds that its figures are due.
        moveTo(`${Math.floor(minute / 60)}:${String(minute % 60).padStart(2, '0')}`);
        await answered;
      }),
    );
  }
  // The charts that a refresh has left for later are drawn as they come near.
  const scrolling = await longestTask(browser, page, async () => {
    await page.locator(scene.content).first().hover();
    for (let turn = 0; turn < 40; turn++) await page.mouse.wheel(0, 200);
  });
  return [
    { name: `${scene.name} opened: longest task, in processor time`, value: opening, unit: 'ms' },
    { name: `${scene.name} refreshed: longest task`, value: median(refreshes), unit: 'ms' },
    { name: `${scene.name} scrolled through: longest task`, value: scrolling, unit: 'ms' },
  ];
}

/** Everything on a page that shows the options of all products is renewed at once; keys and orders must not wait. */
export async function benchVolatility(): Promise<Figure[]> {
  const terminal = await startTerminal();
  try {
    const page = await terminal.page('/login');
    await signIn(page);
    await page.waitForURL(/#\/market/);
    const figures: Figure[] = [];
    for (const [index, scene] of SCENES.entries()) {
      figures.push(...(await benchScene(terminal, page, scene, START + 10 * index)));
    }
    return figures;
  } finally {
    await terminal.stop();
  }
}
