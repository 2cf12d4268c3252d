import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { normalizeCtamapFields } from '@/http/market/ctamap';
import { SimulatedMarket } from '@/local-market/market/simulated-market';
import { volatilityFigures } from '@/local-market/service/options/option-figures';
import { marketRow } from '@/local-market/service/overview/market-row';
import { DAY_MS } from '@/shared-core/clock';
import { formatNumber, formatNumberWithSign } from '@/shared-core/format/numbers';
import { signIn, startTerminal, type Terminal, until } from './terminal';
import { logInToTrading } from './trade';

/** A metal that trades at night, an index, a product of Zhengzhou, a fund. */
const WATCHED = ['AU', 'IF', 'SR', '510050'];
const FUTURES = ['AU', 'IF', 'SR', 'T'];
/** The desk opens with it. */
const ON_THE_DESK = 'AU';

/** A page, and what a trader has to read there. */
type Line = readonly [path: string, text: string];

const market = new SimulatedMarket();
const full = (value: number) => formatNumberWithSign(formatNumber(value, 2, 2));
const short = (value: number) => formatNumberWithSign(formatNumber(value, 2));
const monthsOf = (months: readonly { exp: string }[]) => months.map(({ exp }) => exp.slice(2)).join(' ');

function futuresLines(code: string, at: number): Line[] {
  const product = market.product(code)!;
  const price = (value: number) => value.toFixed(product.decimals);
  const months = market.underlyings(product, at);
  const days = months.map((month) => market.summary(month, at));
  const prices = days.map(({ last }) => price(last)).join(' ');
  const changes = days.map((day) => `${full((day.last / day.previousClose - 1) * 100)}%`);
  const { last, previousClose } = market.summary(market.mainUnderlying(product, at), at);
  const change = (last / previousClose - 1) * 100;
  const lines: Line[] = [
    ['/future/term-structure', `(${code}) 指标 ${monthsOf(months)} 现值 ${prices} 涨幅 ${changes.join(' ')}`],
  ];
  if (WATCHED.includes(code)) {
    lines.push(['/workspace', `主 ${price(last)} ${full(change)}% ${price(previousClose)}`]);
  }
  if (code === ON_THE_DESK) {
    const distance = price(Math.abs(last - previousClose));
    lines.push(['/workspace', `${price(last)} ${distance}(${formatNumber(change, 2)}%)`]);
    lines.push(['/gex/oi-panorama', `${code} ${full(change)}`]);
  }
  return lines;
}

function optionsLines(code: string, at: number): Line[] {
  const view = { market, at };
  const product = market.product(code)!;
  const months = market.series(product, at);
  const { expiry, exp } = market.mainSeries(product, at)!;
  const row = normalizeCtamapFields({ ...marketRow(view, product) });
  const [price, change] = [Number(row.price).toFixed(product.decimals), Number(row.ctn) * 100];
  const [volatility, rise] = [formatNumber(row.atmv_current, 2, 2), Number(row.atmv_1dchg)];
  const [month, days] = [exp.slice(2), `${Math.round((expiry - at) / DAY_MS)}天`];
  const volatilities = months.map((each) => {
    const { atmv } = volatilityFigures(view, each);
    return atmv === null ? '--' : formatNumber(atmv, 2, 2);
  });
  const chart = `/chart/light/${code}${exp}`;
  const lines: Line[] = [
    [chart, `${price} ${short(change)}%`],
    [chart, `隐波 ${volatility} ${short(rise)}`],
    ['/market', `${code}${month} ${price} ${full(change)}% ${days} ${volatility} ${full(rise)}`],
    [
      '/volatility/overview',
      `(${code}) 合成标的 ${price}(${full(change)}%) 平值隐波 ${volatility}(${short(rise)})`,
    ],
    [
      '/volatility/vol-ts',
      `(${code}) 主 ${month} ${full(change)}% 指标 ${monthsOf(months)} 现值 ${volatilities.join(' ')}`,
    ],
  ];
  if (code === ON_THE_DESK) {
    const card = `${month} ${days} ${price} (${short(change)}%) ${volatility}(${short(rise)})`;
    lines.push([`/volatility/analysis/${code}`, card]);
  }
  return lines;
}

let terminal: Terminal;
let page: Page;
beforeAll(async () => {
  terminal = await startTerminal();
  page = await terminal.page('/login');
  await page.route(/\/watchlist(\?|$)/, async (route) => {
    const response = await route.fetch();
    const answer = await response.json();
    const [known] = answer.result.items;
    const items = WATCHED.map((symbol, id) => ({ ...known, id, symbol, sort_order: id }));
    await route.fulfill({ response, json: { ...answer, result: { ...answer.result, items } } });
  });
  await signIn(page);
  await page.waitForURL(/#\/market/);
  await logInToTrading(page);
  await page.getByRole('button', { name: '自选', exact: true }).dispatchEvent('click');
});
afterAll(() => terminal?.stop());

/** Rise and fall have marks, the last tick too, and some pages give a change of nothing a sign. */
const readPage = async () =>
  (await page.locator('main').innerText())
    .replace(/[▲▼↑↓]/g, '')
    .replaceAll('+0.00', '0.00')
    .replace(/\s+/g, ' ');

it.each(['10:45', '15:30', '21:05'])('tells the same of a product on every page at %s', async (time) => {
  const at = terminal.holdAt(time);
  const lines = [
    ...FUTURES.flatMap((code) => futuresLines(code, at)),
    ...WATCHED.flatMap((code) => optionsLines(code, at)),
  ];
  for (const path of new Set(lines.map(([path]) => path))) {
    await page.evaluate((hash) => {
      location.hash = hash;
    }, path);
    const texts = lines.filter(([place]) => place === path).map(([, text]) => text);
    const findMissing = async () => {
      const shown = await readPage();
      return texts.filter((text) => !shown.includes(text));
    };
    await until(async () => (await findMissing()).length === 0).catch(() => {});
    expect(await findMissing(), `${path} says: ${await readPage()}`).toEqual([]);
  }
});
