import type { Page } from 'playwright-core';
import type { DeskMouse } from '../../../e2e/desk-mouse';
import type { Figure } from '../measure';

const DRAG_MS = 4000;

/** Runs in the page: how many pictures it draws in some time. */
const countPictures = (duration: number) =>
  new Promise<number>((resolve) => {
    let count = 0;
    const start = performance.now();
    const tick = () => {
      count += 1;
      if (performance.now() - start < duration) requestAnimationFrame(tick);
      else resolve(count);
    };
    requestAnimationFrame(tick);
  });

/** What it takes to draw the page while one widget is dragged about among the others. */
export async function measureDrag(page: Page, mouse: DeskMouse, widgetId: string): Promise<Figure[]> {
  const devtools = await page.context().newCDPSession(page);
  // Other programs on the machine don't count.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  const readWork = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN);
  };
  const measure = async (what: string, act: () => Promise<unknown>): Promise<Figure[]> => {
    const before = await readWork();
    const [pictures] = await Promise.all([page.evaluate(countPictures, DRAG_MS), act()]);
    const work = (await readWork()) - before;
    return [
      { name: `Pictures a second ${what}`, value: (1000 * pictures) / DRAG_MS, unit: '/s' },
      { name: `Page's work for one picture ${what}`, value: work / pictures, unit: 'ms' },
    ];
  };

  const still = await measure('at rest', async () => {});
  let dragged: Figure[] = [];
  await mouse.move(widgetId, [2, 2], async () => {
    dragged = await measure('while a widget is dragged', async () => {
      const end = performance.now() + DRAG_MS;
      for (let step = 0; performance.now() < end; step += 1) {
        await page.mouse.move(700 + 500 * Math.sin(step / 40), 500 + 250 * Math.cos(step / 25));
      }
    });
  });
  return [...still, ...dragged];
}
