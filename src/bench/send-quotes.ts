import { setTimeout as delay } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { writeMarketBatch } from '@/ctp-trading/replica/market-batch';
import { encodePayload } from '@/desktop-shell/chromium/payload';

const BATCH_MS = 25;

/** Gives a real window quotes as the main process does. Call the answer with their number a second and when to end. */
export async function openQuotes(page: Page, quote: (count: number) => MarketTick) {
  const receiver = await page.evaluate(() =>
    Object.getOwnPropertyNames(globalThis).find((name) => name.startsWith('shellReceive')),
  );
  const devtools = await page.context().newCDPSession(page);
  let sent = 0;
  return async (perSecond: number, end: number): Promise<void> => {
    const startedAt = performance.now();
    const first = sent;
    while (performance.now() < end) {
      const ticks: MarketTick[] = [];
      const due = first + ((performance.now() - startedAt) * perSecond) / 1000;
      for (; sent < due; sent += 1) ticks.push(quote(sent));
      const message = encodePayload(['event', 'ctp:market-batch', writeMarketBatch({ ticks })]);
      const expression = `${receiver}('${message.replace(/[\\']/g, '\\$&')}')`;
      await devtools.send('Runtime.evaluate', { expression, silent: true });
      await delay(BATCH_MS);
    }
  };
}
