import type { Page } from 'playwright-core';
import type { LayoutRecord } from '@/http/workspace/workspace-contract';
import { signIn } from './terminal';
import { logInToTrading } from './trade';

/** Columns and rows on the desk's grid of 24 by 24. */
type Place = readonly [x: number, y: number, w: number, h: number];

export const widget = (type: string, [x, y, w, h]: Place, config: object = {}, id = type) => ({
  ...{ id, type, config },
  layout: { x, y, w, h },
});

/** A tab of the workspace, called by its name. */
export const desk = (name: string, ...widgets: readonly ReturnType<typeof widget>[]): LayoutRecord => ({
  ...{ id: name, name, sort: 0, icon: 'LAYOUT', version: '1.0.0', activeHotkeysWidgetId: '' },
  widgets: [...widgets],
});

/** Signs in, logs in to trading and opens the first of these desks, which stand in place of the user's own. */
export async function openDesks(page: Page, desks: readonly LayoutRecord[], relayPort?: number) {
  await page.route(/\/tarvik\/layouts(\?|$)/, async (route) => {
    const response = await route.fetch();
    const result = desks.map((each, sort) => ({ ...each, sort }));
    await route.fulfill({ response, json: { ...(await response.json()), result } });
  });
  await signIn(page);
  await page.waitForURL(/#\/market/);
  await logInToTrading(page, relayPort);
  await page.getByRole('tab', { name: desks[0]!.name }).click();
}
