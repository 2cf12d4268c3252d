import type { Column } from '../contract';
import type { CandlestickStore } from '../store/candlestick-store';

/** What a study may read, and how the store calls it. */
const MARKET_DATA_INPUTS = {
  time: 'times',
  open: 'opens',
  high: 'highs',
  low: 'lows',
  close: 'closes',
  volume: 'volumes',
} as const;
type MarketColumn = keyof typeof MARKET_DATA_INPUTS;

export const isMarketColumn = (name: string): name is MarketColumn => Object.hasOwn(MARKET_DATA_INPUTS, name);

/** The bars as studies read them. All studies share the columns until the data change. */
export class MarketColumns {
  readonly #store: CandlestickStore;
  readonly #columns = new Map<MarketColumn, Column>();

  constructor(store: CandlestickStore) {
    this.#store = store;
  }

  column(name: MarketColumn): Column {
    // Times that have no prices yet are no bars to a study.
    const length = this.#store.liveIndex + 1;
    let column = this.#columns.get(name);
    if (column?.length !== length) {
      column = new Float64Array(length);
      this.#store.copyColumn(MARKET_DATA_INPUTS[name], 0, length, column);
      this.#columns.set(name, column);
    }
    return column;
  }

  /** Only the last bar is another one. */
  replaceLast(): void {
    const last = this.#store.liveIndex;
    for (const [name, column] of this.#columns) {
      if (column.length !== last + 1 || last < 0) this.#columns.delete(name);
      else this.#store.copyColumn(MARKET_DATA_INPUTS[name], last, last + 1, column, last);
    }
  }

  clear(): void {
    this.#columns.clear();
  }
}
