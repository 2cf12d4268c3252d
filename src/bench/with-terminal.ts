import type { Browser, Page } from 'playwright-core';
import { startTerminal, type Terminal, type TerminalOptions } from '../../e2e/terminal';
import { provideAfterPaint } from './after-paint';

/** Runs the whole terminal for a while; `page` is its login page. */
export async function withTerminal<T>(
  run: (page: Page, terminal: Terminal) => Promise<T>,
  options?: TerminalOptions,
): Promise<T> {
  const terminal = await startTerminal(options);
  try {
    const page = await terminal.page('/login');
    await page.evaluate(provideAfterPaint);
    return await run(page, terminal);
  } finally {
    await terminal.stop();
  }
}

/** Opens another page of the signed-in window: "#/market". */
export const goTo = (page: Page, to: string) =>
  page.evaluate((hash) => {
    location.hash = hash;
  }, to);

/** Reads the seconds that all processes of the browser have computed so far. */
export async function watchBrowser(browser: Browser): Promise<() => Promise<number>> {
  const devtools = await browser.newBrowserCDPSession();
  return async () => {
    const { processInfo } = await devtools.send('SystemInfo.getProcessInfo');
    return processInfo.reduce((sum, { cpuTime }) => sum + cpuTime, 0);
  };
}
