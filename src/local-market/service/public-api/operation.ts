import { DAY_MS, HOUR_MS, parseTime } from '@/shared-core/clock';
import type { Product } from '../../market/catalogue/products';
import type { TimeSpan } from '../../market/history/price-history';
import type { OptionSeries, Right } from '../../market/options/series';
import { ServiceFailure } from '../failure';
import { listDomestic, type MarketView, requireProduct, requireSeries } from '../market-view';
import { findInstrument, type Instrument } from '../names';
import { ApiFailure } from './failure';
import type { FieldName } from './fields';
import type { ParameterName } from './parameters';

/** The groups of the documentation, in its order. */
export const TAGS = {
  reference: '参考数据',
  volatility: '波动率',
  'option-flow': '期权异动与资金流',
  market: '市场概览',
  'option-contract': '期权链与合约',
  'option-positioning': '持仓与成交分析',
  quotes: '行情与历史数据',
  futures: '期货',
} as const;
export type Tag = keyof typeof TAGS;

/** One operation: its route and its documentation are made from this. */
export interface Operation {
  id: string;
  /** Below the REST base path, with "{productUnd}" for a variable segment. */
  path: string;
  summary: string;
  needs?: readonly ParameterName[];
  /** Query parameters that can be left out. */
  takes?: readonly ParameterName[];
  /** The fields of `data`. */
  data: readonly FieldName[];
  /** The fields of the records in its lists. */
  rows?: Partial<Record<FieldName, readonly FieldName[]>>;
  answer(question: Question): object | Promise<object>;
}

const LARGEST_PAGE = 500;
const MOST_DAYS = 60;

/** What a call asks, read from the market at one moment. What does not exist is a 404 of the main API. */
export class Question {
  readonly view: MarketView;
  readonly #given: Partial<Record<ParameterName, string>>;

  constructor(view: MarketView, given: Partial<Record<ParameterName, string>>) {
    this.view = view;
    this.#given = given;
  }

  text(name: ParameterName): string {
    return this.#given[name]?.trim() ?? '';
  }

  list(name: ParameterName): string[] {
    return this.text(name).split(',').filter(Boolean);
  }

  product(): Product {
    return requireProduct(this.view, this.text('productUnd'));
  }

  /** The asked month, or the main one of that moment. */
  series(view = this.view): OptionSeries {
    const product = this.product();
    const exp = this.text('exp') || this.text('expiry');
    const main = exp ? undefined : view.market.mainSeries(product, view.at);
    return main ?? requireSeries(view, product, exp);
  }

  /** The named ones; without names those of the Chinese exchanges. */
  products(): Product[] {
    const names = this.list('products');
    return names.length > 0
      ? names.flatMap((name) => this.view.market.product(name) ?? [])
      : [...listDomestic(this.view), ...this.view.market.products.filter(({ isFund }) => isFund)];
  }

  instrument(name: ParameterName = 'symbol'): Instrument {
    const instrument = findInstrument(this.view, this.text(name));
    if (!instrument) throw new ServiceFailure(404, `没有合约 ${this.text(name)}`);
    return instrument;
  }

  right(): Right {
    const right = this.text('direction').toUpperCase() || 'C';
    if (right === 'C' || right === 'P') return right;
    throw new ApiFailure(422, 'invalid_parameter', 'direction 应为 C 或 P');
  }

  time(name: ParameterName): number | undefined {
    const text = this.text(name);
    if (!text) return undefined;
    const time = parseTime(text);
    if (time === null) throw new ApiFailure(422, 'invalid_parameter', `${name} 应为 YYYY-MM-DD HH:MM:SS`);
    return time;
  }

  /** Nothing is told of what is still to come. */
  span(usual = 4 * HOUR_MS, most = MOST_DAYS * DAY_MS): TimeSpan {
    const to = Math.min(this.time('to') ?? this.view.at, this.view.at);
    return { from: Math.max(this.time('from') ?? to - usual, to - most), to };
  }

  page<T>(rows: readonly T[]): { total: number; items: T[] } {
    const read = (name: ParameterName, usual: number, most: number) => {
      const value = Number(this.text(name) || usual);
      if (Number.isInteger(value) && value >= 1) return Math.min(value, most);
      throw new ApiFailure(422, 'invalid_parameter', `${name} 应为正整数`);
    };
    const size = read('page_size', 50, LARGEST_PAGE);
    const first = (read('page', 1, Number.MAX_SAFE_INTEGER) - 1) * size;
    return { total: rows.length, items: rows.slice(first, first + size) };
  }
}
