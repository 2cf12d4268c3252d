/*
 * Answers what there is to ask about: the state of the market, products, option months and
 * contracts, holidays and symbols. The catalogue is read at the time of the view and flattened
 * into records. The catalogue questions build on each other, as the product_und of a product leads
 * to its expiries, and product_und with exp leads to the contracts. Search and the single symbol
 * share symbolRecord, so both describe an instrument in the same way.
 */
import { dayCode, formatTime } from '@/shared-core/clock';
import type { Product } from '../../../market/catalogue/products';
import { optionCode } from '../../../market/options/series';
import { symbolInfo } from '../../charts/symbol-info';
import { searchSymbols } from '../../charts/symbol-search';
import { ServiceFailure } from '../../failure';
import type { MarketView } from '../../market-view';
import { isOption, tickerOf } from '../../names';
import { daysLeft } from '../../options/option-figures';
import { futureItem, optionItem } from '../../reference/catalogue-item';
import { dateText } from '../../times';
import type { Operation } from '../operation';

/**
 * Products with options are described by optionItem, the others by futureItem, and both end in one
 * shape. Note the two codes: product_und is the product's own code, product the one its options go
 * by. Boolean turns an absent night trading mark into false.
 */
function productRecord(view: MarketView, product: Product) {
  const item = product.option ? optionItem(view, product) : futureItem(view, product);
  return {
    product_und: product.code,
    product: product.optionCode,
    product_alias: product.name,
    exchange: product.exchange,
    sector: product.sector.code,
    // A product without listed options follows its main future.
    exp: item.front_exp ?? view.market.mainUnderlying(product, view.at).exp,
    has_night_trading: Boolean(item.has_night_trading),
    is_overseas: product.isOverseas,
  };
}

/**
 * Serves as the columns of the search and as the fields of the single symbol, so it has to stay in
 * step with what symbolRecord returns.
 */
const symbolFields = [
  'symbol',
  'description',
  'type',
  'exchange',
  'session',
  'pricescale',
  'minmov',
] as const;

/**
 * The ticker of symbolInfo goes out under the name symbol. The type of the instrument is borrowed
 * from symbolInfo and follows any change there.
 */
function symbolRecord(view: MarketView, instrument: Parameters<typeof symbolInfo>[1]) {
  const { ticker, description, type, exchange, session, pricescale, minmov } = symbolInfo(view, instrument);
  return { symbol: ticker, description, type, exchange, session, pricescale, minmov };
}

/** What there is to ask about. */
export const referenceOperations: readonly Operation[] = [
  {
    id: 'get_status',
    path: 'status',
    summary: '服务与市场状态',
    data: ['at', 'trading_day', 'is_open'],
    // The market counts as open as soon as one product that isn't overseas is in session, even if
    // the rest are closed, as can happen at night. Overseas products are passed over, or their
    // hours would make the home market look open.
    answer({ view: { market, at } }) {
      return {
        at: formatTime(at),
        trading_day: dateText(market.tradingDayAt(at)),
        is_open: market.products.some(
          (product) => !product.isOverseas && market.momentAt(at, product).isOpen,
        ),
      };
    },
  },
  {
    id: 'get_catalog_products',
    path: 'catalog/products',
    summary: '品种目录',
    takes: ['products'],
    data: ['items'],
    rows: {
      items: [
        'product_und',
        'product',
        'product_alias',
        'exchange',
        'sector',
        'exp',
        'has_night_trading',
        'is_overseas',
      ],
    },
    answer: (question) => ({
      items: question.products().map((product) => productRecord(question.view, product)),
    }),
  },
  {
    id: 'get_catalog_expiries',
    path: 'catalog/expiries/{productUnd}',
    summary: '品种的期权期限',
    data: ['items'],
    rows: { items: ['exp', 'expiry_date', 'days_to_expiry'] },
    // The days left are counted from the time of the view, using expiry, while the date shown
    // comes from expDate.
    answer(question) {
      const { market, at } = question.view;
      return {
        items: market.series(question.product(), at).map(({ exp, expDate, expiry }) => ({
          exp,
          expiry_date: dateText(expDate),
          days_to_expiry: daysLeft(expiry, at),
        })),
      };
    },
  },
  {
    id: 'get_catalog_contracts',
    path: 'catalog/contracts/{productUnd}/{exp}',
    summary: '单期限的期权合约',
    data: ['items'],
    rows: { items: ['symbol', 'contract_code', 'right', 'strike'] },
    answer(question) {
      const { market, at } = question.view;
      const series = question.series();
      // Each strike gives its call and then its put, so strikes 100 and 110 come out as C 100, P
      // 100, C 110, P 110. Pairs are listed from the strikes alone, without looking at quotes.
      return {
        items: market.strikes(series, at).flatMap((strike) =>
          (['C', 'P'] as const).map((right) => ({
            symbol: tickerOf({ series, right, strike }),
            contract_code: optionCode(series, right, strike),
            right,
            strike,
          })),
        ),
      };
    },
  },
  {
    id: 'resolve_contract',
    path: 'catalog/resolve',
    summary: '解析合约代码',
    needs: ['symbol'],
    data: ['symbol', 'contract_code', 'type', 'product_und', 'exp'],
    answer(question) {
      const instrument = question.instrument();
      // An option takes its product and exp from its series; any other instrument carries them
      // itself.
      const { product, exp } = isOption(instrument) ? instrument.series : instrument;
      // The codes are built from the instrument that was found and not copied from the question,
      // so the answer has one spelling however the symbol was written.
      return {
        symbol: tickerOf(instrument),
        contract_code: isOption(instrument)
          ? optionCode(instrument.series, instrument.right, instrument.strike)
          : instrument.code,
        type: symbolInfo(question.view, instrument).type,
        product_und: product.code,
        exp,
      };
    },
  },
  {
    id: 'get_exchange_holidays',
    path: 'catalog/holidays/{exchange}',
    summary: '交易所休市日历',
    data: ['exchange', 'holidays'],
    answer(question) {
      const { market, at } = question.view;
      // Codes are compared in upper case, so a lower-case exchange in the path is found too. An
      // unknown one ends in a 404.
      const wanted = question.text('exchange').toUpperCase();
      const exchange = market.exchanges.find(({ code }) => code === wanted);
      if (!exchange) throw new ServiceFailure(404, `没有交易所 ${wanted}`);
      const year = dayCode(at).slice(0, 4);
      // This is a comparison of text: '20250101' is greater than '2025' because it is longer, and
      // '20241231' is smaller. Earlier years fall away, while days of the current year stay even
      // when they have passed.
      return { exchange: exchange.code, holidays: market.holidays.filter((day) => day >= year) };
    },
  },
  {
    id: 'search_symbols',
    path: 'symbols/search',
    summary: '搜索合约',
    needs: ['keyword'],
    takes: ['page', 'page_size'],
    data: ['total', 'items'],
    rows: { items: symbolFields },
    async answer(question) {
      // All matches are fetched as one huge page, because question.page does the cutting and the
      // counting afterwards. Passing the asked page on as well would cut the list twice.
      const found = await searchSymbols(question.view, {
        search: question.text('keyword'),
        exchange: '',
        type: '',
        page: 1,
        pageSize: Number.MAX_SAFE_INTEGER,
      });
      const { total, items } = question.page(found);
      // Records are made for the page shown only, not for everything found.
      return { total, items: items.map((instrument) => symbolRecord(question.view, instrument)) };
    },
  },
  {
    id: 'get_symbol',
    path: 'symbols/{symbol}',
    summary: '合约信息',
    data: symbolFields,
    answer: (question) => symbolRecord(question.view, question.instrument()),
  },
];
