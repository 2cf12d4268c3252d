import { startTerminal } from '../../../e2e/terminal';
import type { Figure } from '../measure';

/** From the start of the built app until its page has painted the login window. */
export async function benchStart(): Promise<Figure[]> {
  const started = Date.now();
  const terminal = await startTerminal({ program: 'dist/node/main.js' });
  try {
    const page = await terminal.page('/login');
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
    const devtools = await terminal.browser.newBrowserCDPSession();
    const { processInfo } = await devtools.send('SystemInfo.getProcessInfo');
    const processorTime = processInfo.reduce((sum, { cpuTime }) => sum + cpuTime, 0);
    return [
      { name: 'App start to painted login window', value: (painted - started) / 1000, unit: 's' },
      { name: 'Processor time of the browser until then', value: processorTime, unit: 's' },
    ];
  } finally {
    await terminal.stop();
  }
}
