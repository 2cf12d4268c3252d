import type { Page } from 'playwright-core';
import type { Terminal } from '../../../e2e/terminal';
import type { Figure } from '../measure';
import { watchBrowser, withTerminal } from '../with-terminal';

/** The app alone, and everything that `npm start` starts. */
export async function benchStart(): Promise<Figure[]> {
  return [...(await measureStart('App', 'dist/node/main.js')), ...(await measureStart('Everything'))];
}

/** Until the page has painted the login window. */
function measureStart(what: string, program?: string): Promise<Figure[]> {
  const started = Date.now();
  const measure = async (page: Page, { browser }: Terminal): Promise<Figure[]> => {
    await page.getByRole('textbox').first().waitFor();
    // The largest text stands on the login page itself; a splash has been there before it.
    const painted = await page.evaluate(
      () =>
        new Promise<number>((resolve) => {
          new PerformanceObserver((entries) => {
            resolve(performance.timeOrigin + entries.getEntries().at(-1)!.startTime);
          }).observe({ type: 'largest-contentful-paint', buffered: true });
        }),
    );
    const readTime = await watchBrowser(browser);
    return [
      { name: `${what}: start to painted login window`, value: (painted - started) / 1000, unit: 's' },
      { name: `${what}: processor time of the browser until then`, value: await readTime(), unit: 's' },
    ];
  };
  return withTerminal(measure, program ? { program } : {});
}
