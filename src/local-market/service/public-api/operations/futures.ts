/*
 * Answers for futures: prices by month, registered warehouse lots, and spreads between months.
 * Each handler reads the market at the question's view and renames the figures to the documented
 * fields. The three operations that list lots share one helper, so a day's change is counted alike
 * in the daily list, in one product's history and in the paged history of all. The seat operations
 * come from a builder and are spread in among the rest.
 */
import { parseDay } from '@/shared-core/clock';
import type { Product } from '../../../market/catalogue/products';
import { hasWarehouse } from '../../../market/reference/warehouse';
import { calendarFamilies } from '../../business/spreads/spread-families';
import { calendarRow } from '../../business/spreads/spread-rows';
import { finishedDays } from '../../business/trading-days';
import type { MarketView } from '../../market-view';
import { futureTermStructure } from '../../overview/term-structures';
import { dateText } from '../../times';
import type { Operation } from '../operation';
import { seatOperations } from './seats';

const SHOWN_DAYS = 60;

/** The lots registered at the end of the last trading days. */
function receiptsOf(view: MarketView, product: Product, days: number) {
  // One day more than asked for is read, because the oldest serves only as the base of the first
  // change.
  const lots = finishedDays(view, product, days + 1).map((day) => ({
    date: dateText(day),
    receipts: view.market.warehouseReceipts(product, parseDay(day) ?? view.at),
  }));
  // After the slice, index i in `lots` is the day before the one at hand. Lots of 100, 120 and 90
  // give 120 with +20 and 90 with -30. This relies on the days coming oldest first; with fewer
  // than two days there are no rows.
  return lots
    .slice(1)
    .map((count, i) => ({ ...count, receipts_change: count.receipts - (lots[i]?.receipts ?? 0) }));
}

const storedProducts = ({ market }: MarketView) => market.products.filter(hasWarehouse);

const named = ({ code, name }: Product) => ({ product_und: code, product_alias: name });

/** Futures, their stocks and what they cost against one another. */
export const futureOperations: readonly Operation[] = [
  {
    id: 'get_futures_term_structure',
    path: 'futures/term-structure',
    summary: '期货期限结构',
    needs: ['productUnd'],
    data: ['items'],
    rows: { items: ['exp', 'days_to_expiry', 'last', 'pre_close', 'bid', 'ask', 'oi', 'oi_change'] },
    // The months are keyed by expiry, and the key becomes `exp`. The change in open interest is
    // worked out here: 1200 after 1000 gives 200.
    answer: (question) => ({
      items: Object.entries(futureTermStructure(question.view, question.product())).map(([exp, month]) => ({
        exp,
        days_to_expiry: month.days_to_expiry,
        last: month.future_tday,
        pre_close: month.future_yday,
        bid: month.bid,
        ask: month.ask,
        oi: month.oi_tday,
        oi_change: month.oi_tday - month.oi_yday,
      })),
    }),
  },
  {
    id: 'get_warehouse_daily',
    path: 'futures/warehouse-daily',
    summary: '期货库存日报',
    data: ['items'],
    rows: { items: ['product_und', 'product_alias', 'date', 'receipts', 'receipts_change'] },
    // At most one row for each product. A product with only one finished day has nothing to
    // compare with and is left out.
    answer: ({ view }) => ({
      items: storedProducts(view).flatMap((product) =>
        receiptsOf(view, product, 1).map((count) => ({ ...named(product), ...count })),
      ),
    }),
  },
  {
    id: 'get_warehouse_products',
    path: 'futures/warehouse-products',
    summary: '仓单可查品种',
    data: ['items'],
    rows: { items: ['product_und', 'product_alias', 'exchange'] },
    answer: ({ view }) => ({
      items: storedProducts(view).map((product) => ({ ...named(product), exchange: product.exchange })),
    }),
  },
  {
    id: 'get_warehouse_history',
    path: 'futures/warehouse-history',
    summary: '单品种仓单历史',
    needs: ['productUnd'],
    data: ['product_und', 'items'],
    rows: { items: ['date', 'receipts', 'receipts_change'] },
    // A product without a warehouse gets its code and an empty list, not a failure.
    answer(question) {
      const product = question.product();
      return {
        product_und: product.code,
        items: hasWarehouse(product) ? receiptsOf(question.view, product, SHOWN_DAYS) : [],
      };
    },
  },
  {
    id: 'get_warehouse_history_all',
    path: 'futures/warehouse-all',
    summary: '全品种仓单历史（分页）',
    takes: ['page', 'page_size'],
    data: ['total', 'items'],
    rows: { items: ['product_und', 'product_alias', 'date', 'receipts', 'receipts_change'] },
    // All rows are built before the page is cut, as `total` needs their number, so a small page
    // costs as much as a large one. Pages run across products: if each has 60 rows, the second
    // page of 50 holds the last 10 of the first product and 40 of the next.
    answer: (question) =>
      question.page(
        storedProducts(question.view).flatMap((product) =>
          receiptsOf(question.view, product, SHOWN_DAYS).map((count) => ({ ...named(product), ...count })),
        ),
      ),
  },
  ...seatOperations({ id: 'futures', folder: 'futures', summary: '期货持仓', of: 'futures' }),
  {
    id: 'get_calendar_spreads',
    path: 'futures/spreads',
    summary: '跨期价差与历年位置',
    needs: ['productUnd'],
    data: ['items'],
    rows: { items: ['label', 'near_contract', 'far_contract', 'spread', 'percentile'] },
    answer: (question) => ({
      items: calendarFamilies(question.product()).flatMap((family) => {
        // Only these five fields are passed on, so whatever else the row holds stays out of the
        // public answer.
        const { label, near_contract, far_contract, spread, percentile } = calendarRow(question.view, family);
        // Months that aren't listed yet have no contracts.
        return near_contract && far_contract
          ? [{ label, near_contract, far_contract, spread, percentile }]
          : [];
      }),
    }),
  },
];
