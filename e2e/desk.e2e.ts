import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { LayoutRecord } from '@/http/workspace/workspace-contract';
import type { WorkspaceItem } from '@/renderer/ground/desk/tabs/workspace-tab';
import { randomNumbers } from '@/renderer/pages/workspace/saving/testing/random-steps';
import { fiddle, findDamage } from './desk-mischief';
import { DeskMouse } from './desk-mouse';
import { acts, applyMetrics, looks } from './shot-steps';
import { signIn, startTerminal, type Terminal } from './terminal';

let terminal: Terminal;
let page: Page;
let desks: readonly LayoutRecord[];

const showDesk = async (name = '期权交易') => {
  await page.getByRole('tab', { name }).click();
  await page.locator('.workspace-grid-stack:not(.grid-stack-static)').waitFor();
};

beforeAll(async () => {
  terminal = await startTerminal();
  page = await terminal.page('/login');
  const list = page.waitForResponse(/\/tarvik\/layouts(\?|$)/);
  await signIn(page);
  desks = (await (await list).json()).result;
  await page.waitForURL(/#\/market/);
});
afterAll(() => terminal?.stop());

it.each([
  { width: 1180, height: 720, zoom: '0.75' },
  { width: 1180, height: 720, zoom: '1.5' },
  { width: 1920, height: 1080, zoom: '1' },
])('loses no widget, whatever the mouse does: $width × $height, content at $zoom', async (setting) => {
  const { width, height, zoom } = setting;
  await applyMetrics(page, { width, height });
  await looks['content-zoom'](page, zoom);
  await showDesk();
  const mouse = new DeskMouse(page);
  const random = randomNumbers(width * Number(zoom));
  const widgets = desks.find(({ name }) => name === '期权交易')!.widgets as WorkspaceItem[];
  const types = Object.fromEntries(widgets.map((item) => [item.id, 'type' in item ? item.type : '']));

  const steps: string[] = [];
  for (let step = 0; step < 8; step += 1) {
    steps.push(await fiddle(page, mouse, random));
    await expect
      .poll(async () => findDamage(await mouse.frames(), types), { message: steps.join('\n') })
      .toEqual([]);
  }
});

it('joins two widgets in one frame, shows either, and takes them apart again', async () => {
  await showDesk('期货交易');
  const mouse = new DeskMouse(page);
  const { widgets } = desks.find(({ name }) => name === '期货交易')! as { widgets: WorkspaceItem[] };
  const idOf = (type: string) => widgets.find((item) => 'type' in item && item.type === type)!.id;
  const [positions, orders] = [idOf('positions'), idOf('orders')];

  await page.keyboard.down('Control');
  await mouse.move(orders, [-7, 0]);
  await page.keyboard.up('Control');
  await expect.poll(() => mouse.frames()).toHaveLength(widgets.length - 1);
  const joined = await mouse.frames();
  expect(joined.find(({ members }) => members.length > 0)).toMatchObject({
    members: [positions, orders],
    x: 5,
    y: 16,
    w: 9,
    h: 8,
  });
  await mouse.tab(orders).click();
  await expect.poll(() => mouse.tab(orders).getAttribute('aria-selected')).toBe('true');
  await mouse.tab(positions).press('Enter');
  await expect.poll(() => mouse.tab(positions).getAttribute('aria-selected')).toBe('true');

  await mouse.pullOut(orders, [10, 0]);
  await expect.poll(() => mouse.frames()).toHaveLength(widgets.length);
  const apart = await mouse.frames();
  expect(apart.find(({ id }) => id === positions)).toMatchObject({ x: 5, y: 16, w: 9, h: 8 });
  expect(apart.find(({ id }) => id === orders)).toMatchObject({ y: 16, w: 9, h: 8 });
});

it('shows the desk again as it was left', async () => {
  await showDesk();
  const mouse = new DeskMouse(page);
  let saved: LayoutRecord | undefined;
  page.on('requestfinished', (request) => {
    if (request.method() === 'PUT' && /\/tarvik\/layouts\//.test(request.url()))
      saved = request.postDataJSON();
  });
  const [first] = await mouse.frames();
  await mouse.resize(first!.id, 'se', [-1, -1]);
  await mouse.resize(first!.id, 'se', [3, 3]);
  const left = await mouse.frames();
  const [{ w, h } = {}] = left;
  await expect.poll(() => saved?.widgets[0]).toMatchObject({ layout: { w, h } });
  await looks['content-zoom'](page, '1');
  await showDesk();
  await expect.poll(() => mouse.frames()).toEqual(left);
});

it('lets go of a widget when the page is left in the middle of a drag', async () => {
  const mouse = new DeskMouse(page);
  const before = await mouse.frames();
  await mouse.move(before[0]!.id, [6, 6], async () => {
    await acts.route(page, '/market');
    await page.locator('.workspace-grid-stack').waitFor({ state: 'detached' });
  });
  await showDesk();
  await expect.poll(() => mouse.frames()).toEqual(before);
  await mouse.resize(before[0]!.id, 'se', [-1, -1]);
  await expect.poll(() => mouse.frames()).not.toEqual(before);
});
