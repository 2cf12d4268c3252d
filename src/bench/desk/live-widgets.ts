import type { Page } from 'playwright-core';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { formatTime } from '@/shared-core/clock';
import { desk, openDesks, widget } from '../../../e2e/own-desks';
import type { Figure } from '../measure';
import { watchPictures } from '../pictures';
import { openQuotes } from '../send-quotes';
import { withTerminal } from '../with-terminal';

const RATES = [500, 5000];

/** What the charts show, with a price and its least step. */
const CONTRACTS = [
  ['cu2605', 'CU', 81730, 10],
  ['au2606', 'AU', 823.7, 0.02],
  ['m2609', 'M', 3380, 1],
  ['rb2610', 'RB', 3473, 1],
  ['ag2606', 'AG', 11163, 1],
  ['i2605', 'I', 1014, 0.5],
  ['TA605', 'TA', 4272, 2],
  ['al2605', 'AL', 22195, 5],
] as const;

const CHARTS = CONTRACTS.map(([id, productUnd], index) =>
  widget(
    'chart',
    [(index % 4) * 6, index < 4 ? 0 : 8, 6, 8],
    { productUnd, expiration: `2026${id.slice(-2)}`, instrumentLinkEnabled: false },
    `chart-${id}`,
  ),
);
const LIVE_DESK = desk(
  'live',
  ...CHARTS,
  widget('watchlist', [0, 16, 4, 8]),
  widget('testQuotes', [4, 16, 4, 4], {}, 'quotes-1'),
  widget('testQuotes', [4, 20, 4, 4], {}, 'quotes-2'),
  widget('optionChain', [8, 16, 6, 8]),
  widget('positions', [14, 16, 5, 4]),
  widget('orders', [14, 20, 5, 4]),
  widget('trades', [19, 16, 5, 4]),
  widget('infoRate', [19, 20, 5, 4]),
);

/** Each contract in turn, one step up and one down. */
function createQuote(updateTime: string) {
  return (count: number): MarketTick => {
    const [instrumentId, , price, step] = CONTRACTS[count % CONTRACTS.length]!;
    const lastPrice = price + (Math.floor(count / CONTRACTS.length) % 5) * step;
    return {
      instrumentId,
      lastPrice,
      openPrice: price,
      preSettlementPrice: price,
      preClose: price,
      volume: 100_000 + count,
      openInterest: 200_000,
      bidPrice1: lastPrice - step,
      bidVolume1: 10 + (count % 7),
      askPrice1: lastPrice + step,
      askVolume1: 12 + (count % 5),
      tradingDay: '20260318',
      updateTime,
      updateMillisec: 500,
    };
  };
}

const marketTime = async (page: Page) => formatTime(await page.evaluate(() => Date.now()), 'HH:mm:ss');

/** Sixteen widgets in view whose prices all move. */
export const benchLiveWidgets = (): Promise<Figure[]> =>
  withTerminal(async (page) => {
    await page.setViewportSize({ width: 1920, height: 1400 });
    await openDesks(page, [LIVE_DESK]);
    await page.locator('canvas').nth(40).waitFor();
    const sendQuotes = await openQuotes(page, createQuote(await marketTime(page)));
    const measure = await watchPictures(page);
    const figures: Figure[] = [];
    for (const rate of RATES) {
      figures.push(
        ...(await measure(`with 16 live widgets at ${rate} quotes a second`, (end) => sendQuotes(rate, end))),
      );
    }
    return figures;
  });
