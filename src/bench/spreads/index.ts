import { setTimeout as delay } from 'node:timers/promises';
import { signIn } from '../../../e2e/terminal';
import type { AfterPaint } from '../after-paint';
import { type Figure, median } from '../measure';
import { traceTasks } from '../trace-tasks';
import { goTo, watchBrowser, withTerminal } from '../with-terminal';

declare const afterPaint: AfterPaint;

/** Longer than the time between two readings of the page. */
const REST_MS = 40_000;
const TYPED = ['m', 'Backspace', '0', '5', 'Backspace', 'Backspace', 'c', 'u', 'Backspace', 'Backspace'];

/** Runs in the page: how long ago the next key was pressed once its letter is painted. */
const watchKey = () =>
  new Promise<number>((resolve) => {
    const drawn = ({ timeStamp }: Event) => afterPaint(() => resolve(performance.now() - timeStamp));
    addEventListener('keydown', drawn, { capture: true, once: true });
  });

/** Every spread there is, while the user types and while nobody does anything. */
export const benchSpreads = (): Promise<Figure[]> =>
  withTerminal(async (page, { browser }) => {
    await signIn(page);
    await page.locator('[data-slot="sticky-table"]').waitFor();
    await goTo(page, '#/gex/spreads');
    await page.getByRole('radio', { name: '全部组合' }).click();
    await page.getByText('航运').last().waitFor();
    await page.waitForLoadState('networkidle');
    const search = page.getByRole('textbox', { name: '搜索' });
    await search.click();

    const mark = () => page.evaluate(() => void performance.mark('spreads'));
    const endTyping = await traceTasks(browser, 'spreads');
    await mark();
    const letters: number[] = [];
    for (const key of [...TYPED, ...TYPED, ...TYPED]) {
      const letter = page.evaluate(watchKey);
      await page.evaluate(() => {});
      await search.press(key);
      letters.push(await letter);
      await delay(150);
    }
    const whileTyping = await endTyping();

    const endRest = await traceTasks(browser, 'spreads');
    await mark();
    const readSeconds = await watchBrowser(browser);
    const before = await readSeconds();
    await delay(REST_MS);
    const load = ((await readSeconds()) - before) / (REST_MS / 1000);
    const atRefresh = await endRest();
    return [
      { name: 'From a key to its letter on the screen, fastest', value: Math.min(...letters), unit: 'ms' },
      { name: 'From a key to its letter on the screen, median', value: median(letters), unit: 'ms' },
      { name: 'Longest task while typing, in processor time', value: whileTyping, unit: 'ms' },
      { name: 'Longest task at a refresh, in processor time', value: atRefresh, unit: 'ms' },
      { name: 'Load of the whole browser at rest', value: 100 * load, unit: '% of a core' },
    ];
  });
