import type { Column } from '@/shared-core/series/averages';
import type { Bar } from '../bar';
import type { Indicator, IndicatorRow } from '../contract';
import { writeRows } from './columns';

type Memory = {
  params: string;
  bars: readonly Bar[];
  length: number;
  first: Bar | undefined;
  /** The last bar that ticks could not change. */
  settled: Bar | undefined;
  columns: Map<string, Column>;
  rows: IndicatorRow[];
};

const memories = new WeakMap<Indicator, Memory>();

function resized(column: Column | undefined, length: number): Column {
  if (column?.length === length) return column;
  if (column && column.buffer.byteLength >= length * 8) return new Float64Array(column.buffer, 0, length);
  // Room for the bars of some hours.
  const wider = new Float64Array(length + 256).subarray(0, length);
  if (column) wider.set(column);
  return wider;
}

/**
 * Goes on where an indicator's last calculation ended. The chart keeps one list of bars, in which a tick replaces
 * the last one: all before it stands.
 */
export class Calculation {
  readonly length: number;
  /** The first bar that may have changed. */
  readonly from: number;
  readonly #bars: readonly Bar[];
  readonly #memory: Memory;

  constructor(indicator: Indicator, bars: readonly Bar[]) {
    const params = indicator.calcParams.join();
    const last = memories.get(indicator);
    const goesOn =
      last?.bars === bars &&
      last.params === params &&
      last.length <= bars.length &&
      last.first === bars[0] &&
      last.settled === bars[last.length - 2];
    this.length = bars.length;
    this.from = goesOn ? Math.max(0, last.length - 1) : 0;
    this.#bars = bars;
    const { columns, rows } = goesOn ? last : { columns: new Map<string, Column>(), rows: [] };
    const [first, settled] = [bars[0], bars[bars.length - 2]];
    this.#memory = { params, bars, length: bars.length, first, settled, columns, rows };
    memories.set(indicator, this.#memory);
  }

  /** As the last calculation left it. */
  column(key: string): Column {
    const column = resized(this.#memory.columns.get(key), this.length);
    this.#memory.columns.set(key, column);
    return column;
  }

  /** A column worked out bar by bar; what lies before the bar is there already. */
  fill(key: string, valueAt: (bar: Bar, index: number, column: Column) => number): Column {
    const column = this.column(key);
    for (let i = this.from; i < this.length; i++) column[i] = valueAt(this.#bars[i]!, i, column);
    return column;
  }

  closes(): Column {
    return this.fill('close', (bar) => bar.close);
  }

  rows(named: Readonly<Record<string, Column>>): IndicatorRow[] {
    const { rows } = this.#memory;
    rows.length = this.from;
    return writeRows(rows, this.length, named);
  }
}
