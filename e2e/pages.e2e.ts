import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { PAGES } from '@/renderer/ground/navigation/pages';
import { SECTIONS } from '@/renderer/ground/records/sections';
import { signIn, startTerminal, type Terminal } from './terminal';
import { logInToTrading } from './trade';

/** What each page shows only when its data have come; a new page gets its line here. */
const OWN_CONTENT: Record<string, RegExp> = {
  'advanced-chart': /收:8\d{4}/,
  'flow-ranking': /i2605-C-\d+/,
  'future-analysis': /收盘: 8\d{4}/,
  'future-position-ranking': /多头持仓排名 2026-03-17/,
  'future-term-structure': /沪铜 \(CU\) 指标 2604/,
  'future-warehouse-receipt': /沪铜 \( CU \)/,
  'gex-devlens': /仍观察到 [\d,]+s/,
  'gex-lens': /Gamma翻转 8\d{4}/,
  'gex-oi-panorama': /沪铜 CU [-+]/,
  'gex-option-time-value': /持仓时间价值合计 ¥/,
  'gex-spreads': /不锈钢 SS \d+组/,
  'light-chart': /沪铜 CU .*隐波 1\d.* T型报价/,
  market: /隐波最大上升/,
  'option-flow': /ag2606C\d+/,
  'public-api-console': /今日额度 \d+ \/ 5000/,
  'public-api-docs': /REST 接口 \d+ .*快速开始/,
  'public-api-overview': /一键配置 AI/,
  'strategy-builder': /盈利概率 \d+%/,
  'strategy-optimizer': /胜率% 7\d{4}/,
  teaching: /01-今日热点模块/,
  'volatility-analysis': /2605 37天 8\d{4}/,
  'volatility-cloud': /沪铜 主 2605/,
  'volatility-overview': /沪铜 \(CU\) 合成标的 8\d{4}/,
  'volatility-term-structure': /沪铜 \(CU\) 主 2605/,
  workspace: /动态权益 \d+/,
  'workspace-template': /我的模板 .*交易执行/,
};

let terminal: Terminal;
let page: Page;
const errors: string[] = [];

beforeAll(async () => {
  terminal = await startTerminal();
  page = await terminal.page('/login');
  page.on('pageerror', (error) => errors.push(error.message));
  await signIn(page);
  await page.getByRole('button', { name: '搜索品种、菜单、文档' }).waitFor();
  await logInToTrading(page);
});
afterAll(() => terminal?.stop());

const readScreen = async () => (await page.locator('body').innerText()).replace(/\s+/g, ' ');

it.each(PAGES.map(({ id, path }) => [id, path]))('shows what %s is for', async (id, path) => {
  // Else the page before could stand for this one.
  expect(await readScreen()).not.toMatch(OWN_CONTENT[id]!);
  await page.evaluate((target) => {
    location.hash = target;
  }, path);
  await expect.poll(readScreen).toMatch(OWN_CONTENT[id]!);
  expect(await readScreen()).not.toContain('页面发生错误');
  expect(errors).toEqual([]);
});

it('finds each page of the sidebar by its name', async () => {
  const search = page.getByRole('dialog', { name: '全局搜索' });
  for (const { label, section } of PAGES.filter(({ order }) => order !== undefined)) {
    await page.keyboard.press('/');
    await page.keyboard.insertText(label);
    const found = search.getByRole('option').filter({ hasText: label });
    await found
      .filter({ hasText: section && SECTIONS[section].label })
      .first()
      .waitFor();
    await page.keyboard.press('Escape');
    await search.waitFor({ state: 'detached' });
  }
});
