import { createStore } from 'zustand/vanilla';
import { type CtamapRow, normalizeCtamapFields } from '@/http/market/ctamap';

export type MarketRow = CtamapRow & { product: string };
/** A figure of a row that changes with the market. */
export type MarketField = keyof CtamapRow;

interface LiveMarket {
  /** The last list of the service, in its order. Its figures are as old as the list. */
  rows: readonly MarketRow[] | undefined;
  /** Each product as last known. */
  dataByProduct: ReadonlyMap<string, MarketRow>;
}

/** The market as it is now, for whatever on the page shows a figure of it. */
export const marketDataStore = createStore<LiveMarket>(() => ({ rows: undefined, dataByProduct: new Map() }));

const isMarketRow = (row: CtamapRow): row is MarketRow => Boolean(row.product);

const seenLists = new WeakSet<readonly CtamapRow[]>();

/**
 * Holds exactly the products of a list. One that has been here before comes out of a cache: what has been heard of
 * its products since then is newer.
 */
export function replaceMarketData(list: readonly CtamapRow[]): void {
  const rows = list.filter(isMarketRow);
  const known = seenLists.has(list) ? marketDataStore.getState().dataByProduct : new Map<string, MarketRow>();
  seenLists.add(list);
  marketDataStore.setState({
    rows,
    dataByProduct: new Map(rows.map((row) => [row.product, known.get(row.product) ?? row])),
  });
}

/** Takes over what has changed; readers hear of it once, and only if anything has. */
export function publishMarketData(updates: readonly CtamapRow[]): void {
  const { dataByProduct } = marketDataStore.getState();
  const next = new Map(dataByProduct);
  let changed = false;
  for (const update of updates) {
    const row = update.product && next.get(update.product);
    if (!row) continue;
    const news = Object.entries(update).filter(
      ([field, value]) =>
        value !== null && value !== undefined && !Object.is(value, row[field as keyof CtamapRow]),
    );
    if (news.length === 0) continue;
    next.set(row.product, { ...row, ...Object.fromEntries(news) });
    changed = true;
  }
  if (changed) marketDataStore.setState({ dataByProduct: next });
}

let received: CtamapRow[] = [];
let receivedAt = 0;

/** When live figures last came. */
export const lastMarketRecordAt = () => receivedAt;

/** Live records of one message come one by one; they are published together. */
export function receiveMarketRecord(record: Readonly<Record<string, unknown>>): void {
  if (received.length === 0) {
    queueMicrotask(() => {
      const updates = received;
      received = [];
      publishMarketData(updates);
    });
  }
  receivedAt = Date.now();
  received.push(normalizeCtamapFields(record));
}

export function mapLiveMarketRows(rows: readonly MarketRow[]): MarketRow[] {
  const { dataByProduct } = marketDataStore.getState();
  return rows.map((row) => dataByProduct.get(row.product) ?? row);
}
