import { startTerminal } from '../../../e2e/terminal';
import type { Figure } from '../measure';

/** From the start of the built app to the login window's first paint, as its page saw it. */
export async function benchStart(): Promise<Figure> {
  const started = Date.now();
  const terminal = await startTerminal({ program: 'dist/node/main.js' });
  try {
    const page = await terminal.page('/login');
    const painted = await page.evaluate(
      () =>
        new Promise<number>((resolve) => {
          new PerformanceObserver((entries) => {
            const paint = entries.getEntriesByName('first-contentful-paint')[0];
            if (paint) resolve(performance.timeOrigin + paint.startTime);
          }).observe({ type: 'paint', buffered: true });
        }),
    );
    return { name: 'App start to painted login window', value: (painted - started) / 1000, unit: 's' };
  } finally {
    await terminal.stop();
  }
}
