import type { Page } from 'playwright-core';
import { until } from './terminal';

/** Opens the watchlist by its button in the sidebar and gives its rows: name, month, price and change. */
export async function readWatchPanel(page: Page): Promise<string[]> {
  const panel = page.locator('[data-slot=popover-content][aria-label=自选列表]');
  const rows = panel.locator('tbody tr');
  await until(async () => {
    // Only a pointer that comes from elsewhere opens it, and whatever takes the focus meanwhile closes it.
    await page.mouse.move(700, 400);
    await page.getByRole('button', { name: '自选列表', exact: true }).hover();
    return rows
      .first()
      .waitFor({ timeout: 5000 })
      .then(() => true)
      .catch(() => undefined);
  });
  const texts = await rows.evaluateAll((all) =>
    all.map((row) => {
      const [change, price] = row.querySelectorAll('td:last-child > span > span');
      return [row.children[1], price, change].map((part) => part?.textContent).join(' ');
    }),
  );
  await panel.getByRole('button', { name: '关闭自选列表' }).click();
  await panel.waitFor({ state: 'detached' });
  return texts;
}
