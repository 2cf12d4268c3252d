import {
  DATA_SOURCES,
  type DataSource,
  type DataviewRecord,
  type FitterRecord,
  type OptionGreeksRecord,
} from '@/http/live/live-contract';
import { formatTime, SECOND_MS } from '@/shared-core/clock';
import { formatYYYYMM } from '@/shared-core/instruments/expiry';
import type { Product } from '../../market/catalogue/products';
import { endOfContract } from '../../market/futures/contracts';
import type { OptionSeries } from '../../market/options/series';
import { flowRecord, tradesBetween } from '../flow/alerts';
import type { MarketView } from '../market-view';
import { volatilityFigures } from '../options/option-figures';
import { greeksRecord } from '../options/quote-records';
import { liveMarketRow } from '../overview/market-row';
import type { TopicRequest } from './topics';

/** What one topic carries, one or several records at a time. */
export interface Stream {
  intervalMs: number;
  /** What there is to tell since the last time; nothing while the market is closed. */
  read(view: MarketView, since: number): object | undefined;
}

type Fields = TopicRequest['fields'];
type OpenStream = (view: MarketView, fields: Fields) => Stream | undefined;

/** The product at the end of a symbol id: FUT_DCE_M, SHSE_510050, or its bare code. */
const productOf = ({ market }: MarketView, symbolId = '') => market.product(symbolId.split('_').at(-1) ?? '');

const isOpen = ({ market, at }: MarketView, product: Product) => market.momentAt(at, product).isOpen;

const seconds = (time: number) => Math.floor(time / SECOND_MS);

const LONGEST_SILENCE_MS = 10 * SECOND_MS;

const dataview: OpenStream = (first, { instr = '' }) => {
  const [symbolId, month] = instr.split(':');
  const product = productOf(first, symbolId);
  const underlying = product && first.market.underlying(product, formatYYYYMM(month));
  if (!underlying) return undefined;
  const isTrading = (view: MarketView) => isOpen(view, product) && view.at < endOfContract(underlying);
  let told = '';
  let wasTrading = isTrading(first);
  return {
    intervalMs: SECOND_MS,
    read(view): DataviewRecord | undefined {
      // The last trades before a break are told after it has begun.
      const isOver = !isTrading(view);
      if (isOver && !wasTrading) return undefined;
      wasTrading = !isOver;
      const quote = view.market.quote(underlying, view.at);
      const record = {
        instr,
        value: quote.last,
        pre_close: quote.previousClose,
        bid: quote.bids[0]?.price ?? 0,
        ask: quote.asks[0]?.price ?? 0,
        open: quote.open,
        high: quote.high,
        low: quote.low,
        close: quote.last,
        volume: quote.volume,
        oi: quote.openInterest,
      };
      const text = JSON.stringify(record);
      if (text === told) return undefined;
      told = text;
      // A trade in the first second of a minute belongs to the bar that this minute makes.
      return { ...record, tm: seconds(quote.time) + Number(quote.isOpen) };
    },
  };
};

function ofSeries(
  series: OptionSeries | undefined,
  intervalMs: number,
  read: (view: MarketView, series: OptionSeries) => object,
): Stream | undefined {
  const isAlive = ({ market, at }: MarketView, month: OptionSeries) =>
    at < month.expiry && market.series(month.product, at).includes(month);
  return (
    series && {
      intervalMs,
      read: (view) =>
        isOpen(view, series.product) && isAlive(view, series) ? read(view, series) : undefined,
    }
  );
}

const fitterport: OpenStream = (first, { sym = '', exp = '' }) => {
  const product = productOf(first, sym);
  const series = product && first.market.seriesOf(product, formatYYYYMM(exp));
  return ofSeries(
    series,
    3 * SECOND_MS,
    (view, month): FitterRecord => ({
      sym,
      exp,
      ...volatilityFigures(view, month),
      tm: seconds(view.at),
    }),
  );
};

/** The whole chain first, then the options whose book or trades have changed; the others now and then. */
const optiongreeks: OpenStream = (first, { prodUnd = '', expiry_month = '' }) => {
  const product = productOf(first, prodUnd);
  const series = product && first.market.seriesOf(product, formatYYYYMM(expiry_month));
  const told = new Map<string, { text: string; at: number }>();
  return ofSeries(series, 2 * SECOND_MS, (view, month): OptionGreeksRecord => {
    const { strikes, price, time } = view.market.chain(month, view.at);
    const greeks = strikes
      .flatMap(({ strike, call, put }) => [
        [`C:${strike}`, greeksRecord(call, price)] as const,
        [`P:${strike}`, greeksRecord(put, price)] as const,
      ])
      .filter(([key, record]) => {
        const { mbid, mask, last, volume, openInterest } = record;
        const text = [mbid, mask, last, volume, openInterest].join();
        const known = told.get(key);
        if (known?.text === text && view.at - known.at < LONGEST_SILENCE_MS) return false;
        told.set(key, { text, at: view.at });
        return true;
      });
    return {
      prodUnd,
      expiry_month,
      last_update: formatTime(time),
      optiongreeks: Object.fromEntries(greeks),
    };
  });
};

const optionflow: OpenStream = () => ({
  intervalMs: SECOND_MS,
  read(view, since) {
    const trades = tradesBetween(view, { from: since, to: view.at });
    return trades.length > 0 ? trades.map(flowRecord) : undefined;
  },
});

const ctamap: OpenStream = () => ({
  intervalMs: 3 * SECOND_MS,
  read(view) {
    const trading = view.market.products.filter((product) => isOpen(view, product));
    const rows = trading.flatMap((product) => liveMarketRow(view, product) ?? []);
    return rows.length > 0 ? rows : undefined;
  },
});

const STREAMS: Readonly<Record<DataSource, OpenStream>> = {
  [DATA_SOURCES.DATAVIEW]: dataview,
  [DATA_SOURCES.FITTERPORT]: fitterport,
  [DATA_SOURCES.OPTIONGREEKS]: optiongreeks,
  [DATA_SOURCES.OPTIONFLOW]: optionflow,
  [DATA_SOURCES.CTAMAP]: ctamap,
};

/** A stream of whole messages; nothing when the market knows no such contract. */
export function openStream(first: MarketView, { source, fields }: TopicRequest): Stream | undefined {
  const stream = STREAMS[source](first, fields);
  return stream && inEnvelope(source, stream);
}

export const inEnvelope = (source: string, { intervalMs, read }: Stream): Stream => ({
  intervalMs,
  read(view, since) {
    const content = read(view, since);
    return content && { t: 'live', s: source, d: content };
  },
});
