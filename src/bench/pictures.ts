import type { Page } from 'playwright-core';
import type { Figure } from './measure';
import { watchWork } from './page-work';

const MEASURED_MS = 4000;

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

/** Measures how fluently a page is drawn while something is done on it. `act` goes on until the given time. */
export async function watchPictures(page: Page) {
  const workOf = await watchWork(page);
  return async (what: string, act: (end: number) => Promise<unknown>): Promise<Figure[]> => {
    const { result, work } = await workOf(() =>
      Promise.all([page.evaluate(countPictures, MEASURED_MS), act(performance.now() + MEASURED_MS)]),
    );
    const [pictures] = result;
    return [
      { name: `Pictures a second ${what}`, value: (1000 * pictures) / MEASURED_MS, unit: '/s' },
      { name: `Page's work for one picture ${what}`, value: work / pictures, unit: 'ms' },
    ];
  };
}
