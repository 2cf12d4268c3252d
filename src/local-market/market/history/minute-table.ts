import type { DaySessions } from '../calendar/sessions';

/** A trading day's minutes, of whatever has a price. Prices are whole ticks. */
export interface MinuteTable {
  sessions: DaySessions;
  open: ArrayLike<number>;
  high: ArrayLike<number>;
  low: ArrayLike<number>;
  close: ArrayLike<number>;
  /** Lots since the day began, at the end of each minute. */
  volume: ArrayLike<number>;
}

/** A part of a day as one bar, still in ticks. */
export interface TickBar {
  open: number;
  high: number;
  low: number;
  close: number;
  volume: number;
}

/** The minutes from `first` up to but without `end` as one bar; `running` takes the place of the last of them. */
export function mergeMinutes(
  table: MinuteTable,
  first: number,
  end: number,
  running?: TickBar,
): TickBar | undefined {
  let bar: TickBar | undefined;
  for (let minute = first; minute < end; minute++) {
    const isRunning = running && minute === end - 1;
    const before = minute === 0 ? 0 : table.volume[minute - 1]!;
    const lots = isRunning ? running.volume : table.volume[minute]! - before;
    if (lots === 0) continue;
    const [open, high, low, close] = isRunning
      ? [running.open, running.high, running.low, running.close]
      : [table.open[minute]!, table.high[minute]!, table.low[minute]!, table.close[minute]!];
    if (!bar) bar = { open, high, low, close, volume: lots };
    else {
      bar.high = Math.max(bar.high, high);
      bar.low = Math.min(bar.low, low);
      bar.close = close;
      bar.volume += lots;
    }
  }
  return bar;
}
