import type { Page } from 'playwright-core';
import { SimulatedMarket } from '@/local-market/market/simulated-market';
import { signIn } from '../../../e2e/terminal';
import { type Figure, median } from '../measure';
import { watchWork } from '../page-work';
import { goTo, withTerminal } from '../with-terminal';

const SIZE = { width: 1920, height: 1080, deviceScaleFactor: 1, mobile: false };
const VIEWS = ['极度看跌', '看跌', '不涨不跌', '大涨大跌', '极度看涨', '看涨'];

/** The best counts: in some of them no other program gets in between. */
const ROUNDS = 2;
const STEPS = 10;

/** The optimizer's page: from the click on a view to the painted cards, for every product's main month. */
export const benchProposals = (): Promise<Figure[]> =>
  withTerminal(async (page, terminal) => {
    await signIn(page);
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('Emulation.setDeviceMetricsOverride', SIZE);
    await page.locator('[data-slot="sticky-table"]').waitFor();
    const workOf = await watchWork(page);
    const market = new SimulatedMarket();
    const at = terminal.holdAt('10:40');
    const works: number[] = [];
    let first = 0;
    let longest = '';
    for (const product of market.products) {
      const month = market.mainSeries(product, at);
      if (!month || product.isOverseas) continue;
      const code = `${product.code}${month.exp.slice(2)}`;
      await open(page, code);
      const rounds: number[][] = [];
      for (let round = 0; round < ROUNDS; round++) {
        rounds.push([]);
        for (const view of VIEWS) rounds[round]!.push((await workOf(() => choose(page, view))).work);
      }
      first ||= rounds[0]![0]!;
      for (const [index, view] of VIEWS.entries()) {
        const work = Math.min(...rounds.map((round) => round[index]!));
        if (work > Math.max(0, ...works)) longest = `${code} ${view}`;
        works.push(work);
      }
    }
    const { work: balanceWork, result: remade } = await workOf(() => moveBalance(page));
    return [
      { name: 'First view chosen on the page', value: first, unit: 'ms' },
      { name: 'A view chosen on the page, median over all products', value: median(works), unit: 'ms' },
      { name: `  at most (${longest})`, value: Math.max(...works), unit: 'ms' },
      { name: 'A step of the balance between return and chance', value: balanceWork / STEPS, unit: 'ms' },
      { name: '  charts that were made anew by it', value: remade, unit: '' },
    ];
  });

/** From one end to the other; yields how many charts took the place of others. */
async function moveBalance(page: Page): Promise<number> {
  await page.getByRole('slider').press('Home');
  const charts = 'main article svg[role="img"]';
  await page.evaluate((all) => {
    for (const chart of document.querySelectorAll(all)) chart.setAttribute('data-seen', '');
  }, charts);
  for (let step = 0; step < STEPS; step++) await page.keyboard.press('ArrowRight');
  return page.locator(`${charts}:not([data-seen])`).count();
}

/** Ends when the strategies of that month are there, or the word that there are none. */
async function open(page: Page, code: string): Promise<void> {
  await page.evaluate(() => {
    for (const shown of document.querySelectorAll('main article, main [data-slot="empty"]')) {
      shown.setAttribute('data-left', '');
    }
  });
  await goTo(page, `#/strategy/optimizer/${code}`);
  const shown = ['article', '[data-slot="empty"]'].map((what) => `main ${what}:not([data-left])`);
  await page.locator(shown.join()).first().waitFor();
}

/** Ends when the cards are painted. */
const choose = (page: Page, view: string) =>
  page.evaluate(
    (label) =>
      new Promise<void>((resolve) => {
        document.querySelector<HTMLElement>(`button[aria-label="${label}"]`)?.click();
        requestAnimationFrame(() => setTimeout(resolve));
      }),
    view,
  );
