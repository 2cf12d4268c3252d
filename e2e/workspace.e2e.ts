import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { LayoutRecord } from '@/http/workspace/workspace-contract';
import { orderFaults } from '@/local-market/service/faults/fault-file';
import { readServiceFaults } from '@/local-market/service/faults/service-faults';
import { ServiceClient } from '@/local-market/service/testing/service-client';
import { signIn, startTerminal, type Terminal, until } from './terminal';

const dataFolder = mkdtempSync(join(tmpdir(), 'tarvik-workspace-'));
let terminal: Terminal;

const start = async () => {
  terminal = await startTerminal({ dataFolder });
};
beforeAll(start);
afterAll(async () => {
  await terminal?.stop();
  rmSync(dataFolder, { recursive: true, force: true });
});

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const names = (page: Page) => page.getByRole('tab').allInnerTexts();

async function choose(page: Page, on: Locator, entry: string): Promise<void> {
  await on.click({ button: 'right' });
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
}

async function rename(page: Page, name: string): Promise<void> {
  const field = page.getByRole('textbox', { name: '标签页名称' });
  await field.fill(name);
  await field.press('Enter');
}

it('makes a desk from a preset, and another from an own template', async () => {
  const page = await terminal.page('/login');
  await signIn(page);
  await page.waitForURL(/#\/market/);
  await page.getByRole('button', { name: '新建标签' }).click();
  await page.getByRole('button', { name: '从已有模板开始' }).click();
  await page.getByRole('button', { name: '自选监控' }).click();
  await page.waitForURL(/#\/workspace$/);
  await rename(page, '盯盘');

  await choose(page, tab(page, '盯盘'), '保存为模板');
  await page.getByRole('textbox', { name: '模板名称' }).fill('我的盯盘');
  await page.getByRole('button', { name: '保存', exact: true }).click();
  await page.getByText('查看我的模板').click();
  await page.getByRole('button', { name: '我的盯盘', exact: true }).click();
  await tab(page, '我的盯盘').waitFor();
  expect(await names(page)).toEqual(['期权交易', '期货交易', '波动率交易', '盯盘', '我的盯盘']);

  await page.getByLabel('拖拽排序 期权交易').hover();
  await page.mouse.down();
  const { x = 0, y = 0 } = (await tab(page, '波动率交易').boundingBox()) ?? {};
  await page.mouse.move(x + 10, y + 10, { steps: 5 });
  await page.mouse.up();
  await until(async () => (await names(page))[0] === '期货交易' || undefined);
});

it('asks before the way back leads away from changes to a template', async () => {
  const page = await terminal.page('#/workspace');
  await page.getByRole('button', { name: '新建标签' }).click();
  await page.getByRole('button', { name: '从已有模板开始' }).click();
  await page.getByRole('button', { name: '管理模板 我的盯盘' }).click();
  await page.getByRole('menuitem', { name: '编辑模板' }).click();
  const editor = page.getByRole('dialog', { name: '编辑模板' });
  await editor.getByRole('button', { name: '已加入联动，点击取消联动' }).first().click();
  await page.evaluate(() => history.back());
  await page.getByRole('button', { name: '放弃并关闭' }).click();
  await editor.waitFor({ state: 'detached' });
  expect(page.url()).toContain('#/workspace/template');
  await page.evaluate(() => history.back());
  await page.waitForURL(/#\/workspace$/);
});

it('keeps what is changed in a window of its own, though the service fails meanwhile', async () => {
  const page = await terminal.page('#/workspace');
  await choose(page, tab(page, '期货交易'), '在新窗口打开');
  const detached = await terminal.page('detachedTabId');
  await tab(detached, '期货交易').waitFor();
  await tab(page, '期货交易').waitFor({ state: 'detached' });

  orderFaults(
    join(dataFolder, 'service'),
    readServiceFaults([{ path: 'tarvik/layouts/:id', method: 'PUT', status: 503, times: 2 }]),
  );
  // On a slow machine its own window still gets through, before it is closed.
  const saved = Promise.any(
    [page, detached].map((window) =>
      window.waitForResponse((response) => response.request().method() === 'PUT' && response.ok()),
    ),
  );
  await tab(detached, '期货交易').dblclick();
  await rename(detached, '夜盘');
  await detached.getByText('布局未保存，正在重试').waitFor();
  await detached.close({ runBeforeUnload: true });

  await tab(page, '夜盘').waitFor();
  await saved;
});

it('follows another terminal of the user, also after its live link was cut, and sends nothing back', async () => {
  const page = await terminal.page('#/workspace');
  const asked = page.waitForRequest(/tarvik\/layouts$/);
  const saves: string[] = [];
  page.on('request', (request) => {
    if (request.method() === 'PUT') saves.push(request.url());
  });
  const fail = (fault: object) => orderFaults(join(dataFolder, 'service'), readServiceFaults([fault]));
  fail({ path: 'mqtt', ms: 2000 });
  const webOrigin = new URL((await asked).url()).origin;

  const other = new ServiceClient({ webOrigin, brokerUrl: '' });
  const { clientToken: token } = (await other.signIn('another')).result;
  const change = async (from: string, name: string) => {
    const layouts: LayoutRecord[] = (await other.call('GET', 'tarvik/layouts', { token })).result;
    const layout = layouts.find((candidate) => candidate.name === from)!;
    const body = { ...layout, name, widgets: layout.widgets.slice(1) };
    await other.call('PUT', `tarvik/layouts/${layout.id}`, { token, body, device: 'another' });
    return layout.id;
  };
  await change('期权交易', '期权一');
  await tab(page, '期权一').waitFor();
  fail({ path: 'mqtt', ms: 3000 });
  const changedId = await change('期权一', '期权交易');
  await tab(page, '期权交易').waitFor();
  expect(saves.filter((url) => url.endsWith(changedId))).toEqual([]);
});

it('asks before a desk with widgets is closed, and shows the others again after a restart', async () => {
  const page = await terminal.page('#/workspace');
  await choose(page, tab(page, '盯盘'), '关闭');
  await page.getByRole('button', { name: '关闭并删除' }).click();
  await tab(page, '盯盘').waitFor({ state: 'detached' });
  await tab(page, '我的盯盘').dblclick();
  await rename(page, '早盘');
  await page.getByRole('button', { name: '打开用户菜单' }).click();
  await page.getByText('退出登录').click();
  await page.waitForURL(/#\/login/);

  await terminal.stop();
  await start();
  const login = await terminal.page('/login');
  await signIn(login);
  await login.waitForURL(/#\/market/);
  await until(async () => (await names(login)).length === 4 || undefined);
  expect(await names(login)).toEqual(['夜盘', '波动率交易', '期权交易', '早盘']);
});
