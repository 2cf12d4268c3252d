import { setTimeout as delay } from 'node:timers/promises';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { writeMarketBatch } from '@/ctp-trading/replica/market-batch';
import { encodePayload } from '@/desktop-shell/chromium/payload';
import { signIn } from '../../../e2e/terminal';
import type { Figure } from '../measure';
import { watchBrowser, withTerminal } from '../with-terminal';

const QUOTES_PER_SECOND = 5000;
const INSTRUMENTS = 1000;
const BATCH_MS = 25;
const IDLE_MS = 3000;
const LOAD_MS = 6000;

const quote = (count: number): MarketTick => ({
  instrumentId: `rb${count % INSTRUMENTS}`,
  lastPrice: 3500 + (count % 50),
  openPrice: 3490,
  preSettlementPrice: 3480,
  preClose: 3485,
  volume: count,
  openInterest: 100_000,
  bidPrice1: 3499,
  bidVolume1: 10,
  askPrice1: 3501,
  askVolume1: 12,
  bidPrice2: 3498,
  bidVolume2: 20,
  askPrice2: 3502,
  askVolume2: 22,
  tradingDay: '20260105',
  updateTime: '09:30:00',
  updateMillisec: 500,
});

/** The share of a core that the browser takes for one window that gets quotes and shows none of them. */
export const benchWindowLoad = (): Promise<Figure> =>
  withTerminal(async (page, { browser }) => {
    await signIn(page);
    await page.waitForURL(/#\/market/);
    const receiver = await page.evaluate(() =>
      Object.getOwnPropertyNames(globalThis).find((name) => name.startsWith('shellReceive')),
    );
    const devtools = await page.context().newCDPSession(page);
    const readTime = await watchBrowser(browser);
    const measureShare = async (work: () => Promise<void>) => {
      const [before, startedAt] = [await readTime(), performance.now()];
      await work();
      return ((await readTime()) - before) / ((performance.now() - startedAt) / 1000);
    };

    await delay(IDLE_MS);
    const idle = await measureShare(() => delay(IDLE_MS));
    const busy = await measureShare(async () => {
      const startedAt = performance.now();
      for (let sent = 0; performance.now() - startedAt < LOAD_MS; ) {
        const ticks: MarketTick[] = [];
        const due = ((performance.now() - startedAt) * QUOTES_PER_SECOND) / 1000;
        for (; sent < due; sent += 1) ticks.push(quote(sent));
        const message = encodePayload(['event', 'ctp:market-batch', writeMarketBatch({ ticks })]);
        const expression = `${receiver}('${message.replace(/[\\']/g, '\\$&')}')`;
        await devtools.send('Runtime.evaluate', { expression, silent: true });
        await delay(BATCH_MS);
      }
    });
    const name = `${QUOTES_PER_SECOND} quotes a second to one real window: share of a core`;
    return { name, value: 100 * (busy - idle), unit: '%' };
  });
