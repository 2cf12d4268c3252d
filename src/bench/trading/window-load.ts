import { setTimeout as delay } from 'node:timers/promises';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { signIn } from '../../../e2e/terminal';
import type { Figure } from '../measure';
import { openQuotes } from '../send-quotes';
import { watchBrowser, withTerminal } from '../with-terminal';

const QUOTES_PER_SECOND = 5000;
const INSTRUMENTS = 1000;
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
    const sendQuotes = await openQuotes(page, quote);
    const readTime = await watchBrowser(browser);
    const measureShare = async (work: () => Promise<void>) => {
      const [before, startedAt] = [await readTime(), performance.now()];
      await work();
      return ((await readTime()) - before) / ((performance.now() - startedAt) / 1000);
    };

    await delay(IDLE_MS);
    const idle = await measureShare(() => delay(IDLE_MS));
    const busy = await measureShare(() => sendQuotes(QUOTES_PER_SECOND, performance.now() + LOAD_MS));
    const name = `${QUOTES_PER_SECOND} quotes a second to one real window: share of a core`;
    return { name, value: 100 * (busy - idle), unit: '%' };
  });
