import type { GexHistorySnapshot } from '@/http/gamma/gamma-contract';
import { clamp } from '@/shared-core/format/numbers';
import {
  absExtent,
  historySnapshotNet,
  historyStrikeLeg,
  historyStrikeNet,
  strikesByPrice,
} from './history-records';

export const MARGINS = { left: 66, right: 12, top: 28, bottom: 36 } as const;
/** Above the strikes, for the days' own values. */
export const NET_STRIP = 62;
const NET_MIDDLE = 31;
const NET_REACH = 20;

/** So many shades of each colour. */
const SHADES = 8;

interface CellShade {
  /** 'unknown': the strike stands in the day's record, but not its value. */
  kind: 'up' | 'down' | 'unknown';
  opacity: number;
  /** All cells of that shade as one path. */
  path: string;
}

export interface DayStrikeModel {
  days: readonly GexHistorySnapshot[];
  /** Rising. */
  strikes: number[];
  height: number;
  columnWidth: number;
  rowHeight: number;
  shades: CellShade[];
  /** The days' net values; a day without one breaks the line. */
  netPath: string;
  netCount: number;
  strikeStep: number;
  dayStep: number;
  netAt: (day: number, strike: number) => number | null;
}

const rounded = (value: number) => Math.round(value * 100) / 100;

/** A column for each day, a row for each strike, the lowest at the bottom. */
export function buildDayStrikeModel(days: readonly GexHistorySnapshot[], width: number): DayStrikeModel {
  const byDay = days.map(strikesByPrice);
  const strikes = [...new Set(byDay.flatMap((rows) => [...rows.keys()]))].sort((one, other) => one - other);
  const height = clamp(6 * strikes.length + MARGINS.top + MARGINS.bottom, 360, 460);
  const columnWidth = Math.max(100, width - MARGINS.left - MARGINS.right) / Math.max(1, days.length);
  const rowHeight = (height - MARGINS.top - MARGINS.bottom) / Math.max(1, strikes.length);

  const netAt = (day: number, strike: number) =>
    historyStrikeNet(byDay[day]?.get(strikes[strike] ?? Number.NaN));
  const extent = absExtent(days.flatMap((_, day) => strikes.map((__, strike) => netAt(day, strike))));
  const shades = new Map<string, CellShade>();
  const paint = (day: number, strike: number, kind: CellShade['kind'], shade: number) => {
    const key = `${kind}${shade}`;
    const cell = shades.get(key) ?? { kind, opacity: shade / SHADES, path: '' };
    const x = rounded(MARGINS.left + day * columnWidth);
    const y = rounded(MARGINS.top + (strikes.length - 1 - strike) * rowHeight);
    cell.path += `M${x} ${y}h${rounded(columnWidth)}v${rounded(rowHeight)}h${-rounded(columnWidth)}Z`;
    shades.set(key, cell);
  };
  byDay.forEach((rows, day) => {
    strikes.forEach((k, strike) => {
      const row = rows.get(k);
      const net = historyStrikeNet(row);
      if (net !== null) {
        const shade = Math.ceil(Math.sqrt(Math.abs(net) / extent) * SHADES);
        if (shade > 0) paint(day, strike, net < 0 ? 'down' : 'up', shade);
      } else if (row) {
        const hasLeg = historyStrikeLeg(row, 'call') !== null || historyStrikeLeg(row, 'put') !== null;
        paint(day, strike, 'unknown', hasLeg ? SHADES : SHADES / 2);
      }
    });
  });

  const nets = days.map(historySnapshotNet);
  const greatest = absExtent(nets);
  const netPath = nets.reduce((path, net, day) => {
    if (net === null) return path;
    const x = rounded(MARGINS.left + (day + 0.5) * columnWidth);
    const isFirst = day === 0 || nets[day - 1] === null;
    return `${path}${isFirst ? 'M' : 'L'}${x} ${rounded(NET_MIDDLE - (net / greatest) * NET_REACH)}`;
  }, '');
  return {
    days,
    strikes,
    height,
    columnWidth,
    rowHeight,
    shades: [...shades.values()],
    netPath,
    netCount: nets.filter((net) => net !== null).length,
    strikeStep: Math.max(1, Math.ceil(strikes.length / 10)),
    dayStep: Math.max(1, Math.ceil(days.length / (width < 480 ? 3 : 7))),
    netAt,
  };
}
