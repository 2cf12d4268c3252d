import type { Page } from 'playwright-core';
import { signIn, type Terminal } from '../../../e2e/terminal';
import type { Figure } from '../measure';
import { traceTasks } from '../trace-tasks';
import { goTo, withTerminal } from '../with-terminal';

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
/** The best counts: in some of them no other program gets in between. */
const ROUNDS = 5;
/** What a page leaves for later frames is over by then. */
const SETTLED_MS = 1500;

async function benchScene({ browser, moveTo }: Terminal, page: Page, scene: Scene, hour: number) {
  const content = page.locator(scene.content).first();
  const longestTask = async (run: () => Promise<unknown>) => {
    const endTrace = await traceTasks(browser, 'bench');
    await page.evaluate(() => performance.mark('bench'));
    await run();
    await page.waitForTimeout(SETTLED_MS);
    return endTrace();
  };
  const steps = {
    opened: async () => {
      await goTo(page, scene.hash);
      await content.waitFor();
    },
    refreshed: async (round: number) => {
      const answer = page.waitForResponse((response) => response.url().includes(scene.request));
      // The market has moved on, and the page finds that its figures are due.
      moveTo(`${hour}:${40 + 2 * round}`);
      await answer;
    },
    'scrolled through': async () => {
      await content.hover();
      for (let turn = 0; turn < 40; turn++) await page.mouse.wheel(0, 200);
    },
  };
  const tasks = Object.entries(steps).map(([step, run]) => ({ step, run, longest: [] as number[] }));
  for (let round = 0; round < ROUNDS; round++) {
    await goTo(page, '#/workspace');
    await content.waitFor({ state: 'detached' });
    for (const { run, longest } of tasks) longest.push(await longestTask(() => run(round)));
  }
  return tasks.map(({ step, longest }) => ({
    name: `${scene.name} ${step}: longest task, in processor time`,
    value: Math.min(...longest),
    unit: 'ms',
  }));
}

/** All figures of a page full of products are renewed at once; no key and no order may wait for them. */
export const benchVolatility = (): Promise<Figure[]> =>
  withTerminal(async (page, terminal) => {
    await signIn(page);
    await page.waitForURL(/#\/market/);
    const figures: Figure[] = [];
    for (const [index, scene] of SCENES.entries()) {
      figures.push(...(await benchScene(terminal, page, scene, 13 + index)));
    }
    return figures;
  });
