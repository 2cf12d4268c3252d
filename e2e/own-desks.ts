import type { Page } from 'playwright-core';
import { type LayoutRecord, WORKSPACE_PATHS } from '@/http/workspace/workspace-contract';
import { ServiceClient } from '@/local-market/service/testing/service-client';
import { signIn } from './terminal';
import { logInToTrading } from './trade';

/** Columns and rows on the desk's grid of 24 by 24. */
type Place = readonly [x: number, y: number, w: number, h: number];

export const widget = (type: string, [x, y, w, h]: Place, config: object = {}, id = type) => ({
  id,
  type,
  config,
  layout: { x, y, w, h },
});

/** A tab of the workspace, called by its name. */
export const desk = (name: string, ...widgets: readonly ReturnType<typeof widget>[]): LayoutRecord => ({
  id: name,
  name,
  sort: 0,
  icon: 'LAYOUT',
  version: '1.0.0',
  activeHotkeysWidgetId: '',
  widgets: [...widgets],
});

/** Puts these desks in place of the user's own. */
async function storeDesks(page: Page, desks: readonly LayoutRecord[]): Promise<void> {
  const webOrigin = await page.evaluate<string>('quorvaneServiceSettings.webOrigin');
  const service = new ServiceClient({ webOrigin, brokerUrl: '' });
  const { clientToken: token } = (await service.signIn('another')).result;
  const layouts = WORKSPACE_PATHS.layouts;
  const { result: own } = await service.call('GET', layouts, { token });
  for (const { id } of own) await service.call('DELETE', `${layouts}/${id}`, { token });
  for (const [sort, { id: _, ...body }] of desks.entries()) {
    await service.call('POST', layouts, { token, body: { ...body, sort } });
  }
}

/** Signs in with these desks, logs in to trading and opens the first of them. */
export async function openDesks(page: Page, desks: readonly LayoutRecord[], relayPort?: number) {
  await storeDesks(page, desks);
  await signIn(page);
  await page.waitForURL(/#\/market/);
  await logInToTrading(page, relayPort);
  await page.getByRole('tab', { name: desks[0]!.name }).click();
}
