import type { Page } from 'playwright-core';
import type { DeskMouse } from '../../../e2e/desk-mouse';
import type { Figure } from '../measure';
import { watchPictures } from '../pictures';

/** What it takes to draw the page while one widget is dragged about among the others. */
export async function measureDrag(page: Page, mouse: DeskMouse, widgetId: string): Promise<Figure[]> {
  const measure = await watchPictures(page);
  const still = await measure('at rest', async () => {});
  let dragged: Figure[] = [];
  await mouse.move(widgetId, [2, 2], async () => {
    dragged = await measure('while a widget is dragged', async (end) => {
      for (let step = 0; performance.now() < end; step += 1) {
        await page.mouse.move(700 + 500 * Math.sin(step / 40), 500 + 250 * Math.cos(step / 25));
      }
    });
  });
  return [...still, ...dragged];
}
