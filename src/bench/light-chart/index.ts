import type { Page } from 'playwright-core';
import { signIn } from '../../../e2e/terminal';
import type { Figure } from '../measure';
import { watchWork } from '../page-work';
import { traceTasks } from '../trace-tasks';
import { goTo, withTerminal } from '../with-terminal';

const MODES = ['分时', '5日', '日K'];
const GOLD = '#/chart/light/AU2606';
const OTHERS = ['M2605', 'CU2605', 'SR2605', 'IF2606', 'TA2605'].map((code) => `#/chart/light/${code}`);
/** Its state says whether the chart stands. */
const CHART = 'section[aria-label=行情图表] [aria-busy]';
const LIVE_SECONDS = 10;

/** From the change of the address until the chart stands. */
const openMonth = (page: Page, hash: string) =>
  page.evaluate(
    ([to, chart]) =>
      new Promise<number>((resolve) => {
        const start = performance.now();
        let wasBusy = false;
        const look = () => {
          const isBusy = document.querySelector(chart)?.ariaBusy !== 'false';
          wasBusy ||= isBusy;
          if (wasBusy && !isBusy) resolve(performance.now() - start);
          else requestAnimationFrame(look);
        };
        location.hash = to;
        look();
      }),
    [hash, CHART] as const,
  );

/** How soon another month is there, and what live records cost while it is looked at. */
export const benchLightChart = (): Promise<Figure[]> =>
  withTerminal(async (page, { browser }) => {
    await signIn(page);
    await page.waitForURL(/#\/market/);
    await goTo(page, GOLD);
    const workOf = await watchWork(page);
    const figures: Figure[] = [];
    for (const mode of MODES) {
      await page.getByText(mode, { exact: true }).click();
      await page.locator(`${CHART}[aria-busy=false]`).waitFor();
      const times: number[] = [];
      for (const month of [...OTHERS, GOLD]) times.push(await openMonth(page, month));
      figures.push({ name: `${mode}: another product stands after`, value: Math.min(...times), unit: 'ms' });

      const live = async () => {
        const endTrace = await traceTasks(browser, 'bench');
        await page.evaluate(() => performance.mark('bench'));
        await page.waitForTimeout(LIVE_SECONDS * 1000);
        return endTrace();
      };
      const { result: longest, work } = await workOf(live);
      figures.push(
        { name: `${mode} of gold, live: work a second`, value: work / LIVE_SECONDS, unit: 'ms' },
        { name: `${mode} of gold, live: longest task, in processor time`, value: longest, unit: 'ms' },
      );
    }
    return figures;
  });
