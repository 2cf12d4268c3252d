import type { Page } from 'playwright-core';
import { until } from './terminal';

export const chainTable = (page: Page) => page.locator('canvas[role=grid]');

export const times = (count: number, key: string) => Array.from({ length: count }, () => key);

/** Presses keys on an option chain and reads the cell on which they end: "看涨 2900 卖价 407.0". */
export async function pressOnChain(page: Page, ...keys: readonly string[]): Promise<string> {
  const table = chainTable(page);
  await table.focus();
  for (const key of keys) await page.keyboard.press(key);
  return (await table.getAttribute('aria-label')) ?? '';
}

/** Goes from the strikes to the ask of a call, once that has a price. */
export async function reachPrice(page: Page): Promise<void> {
  await pressOnChain(page, 'ArrowDown', ...times(3, 'ArrowLeft'));
  await until(async () => /卖价 \d/.test(await pressOnChain(page, 'ArrowLeft', 'ArrowRight')));
}
