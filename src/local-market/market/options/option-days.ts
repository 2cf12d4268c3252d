import type { MinuteProgress } from '../futures/minute-trades';
import type { MinuteTable, TickBar } from '../history/minute-table';

/** The last price in ticks for a price of the underlying, itself in ticks. */
type Premium = (minute: number, underlyingTicks: number) => number;

export interface OptionDayFrame {
  isCall: boolean;
  underlying: MinuteTable;
  premium: Premium;
  /** Lots traded by the time when that share of the underlying's volume is. */
  lotsAt: (share: number) => number;
}

/** Within a minute a premium moves one way with the underlying, so four prices make its bar. */
function toBar({ isCall, premium }: OptionDayFrame, minute: number, under: Omit<TickBar, 'volume'>) {
  const [high, low] = isCall ? [under.high, under.low] : [under.low, under.high];
  return {
    open: premium(minute, under.open),
    high: premium(minute, high),
    low: premium(minute, low),
    close: premium(minute, under.close),
  };
}

export function createOptionDay(frame: OptionDayFrame): MinuteTable {
  const { underlying, lotsAt } = frame;
  const count = underlying.close.length;
  const total = underlying.volume[count - 1]!;
  const table = {
    sessions: underlying.sessions,
    open: [] as number[],
    high: [] as number[],
    low: [] as number[],
    close: [] as number[],
    volume: [] as number[],
  };
  for (let minute = 0; minute < count; minute++) {
    const bar = toBar(frame, minute, {
      open: underlying.open[minute]!,
      high: underlying.high[minute]!,
      low: underlying.low[minute]!,
      close: underlying.close[minute]!,
    });
    table.open.push(bar.open);
    table.high.push(bar.high);
    table.low.push(bar.low);
    table.close.push(bar.close);
    table.volume.push(lotsAt(underlying.volume[minute]! / total));
  }
  return table;
}

/** One minute of an option, as far as its underlying has come. */
export function createOptionMinute(frame: OptionDayFrame, minute: number, progress: MinuteProgress): TickBar {
  const { underlying, lotsAt } = frame;
  const total = underlying.volume[underlying.volume.length - 1]!;
  const before = minute === 0 ? 0 : underlying.volume[minute - 1]!;
  const lots = lotsAt((before + progress.lots) / total) - lotsAt(before / total);
  return { ...toBar(frame, minute, progress), volume: lots };
}
