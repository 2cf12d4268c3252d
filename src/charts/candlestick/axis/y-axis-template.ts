import type { Bar, Bounding, VisibleRange } from '../bar';
import type { AxisGap, YAxisDefaults } from '../options';
import type { AxisRange, AxisTick, YAxis } from './axis-contract';

type ValueConversions = Pick<
  YAxis,
  | 'valueToRealValue'
  | 'realValueToDisplayValue'
  | 'displayValueToRealValue'
  | 'realValueToValue'
  | 'displayValueToText'
>;

/** What a type may look at to turn the range of the data into its own. */
type RangeSource = { getVisibleRange(): VisibleRange; getDataList(): readonly Bar[] };

export type YAxisHooks = ValueConversions & {
  /** The narrowest range in real values. */
  minSpan: (precision: number) => number;
  createRange: (params: { chart: RangeSource; paneId: string; defaultRange: AxisRange }) => AxisRange;
  /** Replaces the ticks. */
  createTicks: (params: {
    range: AxisRange;
    bounding: Readonly<Bounding>;
    defaultTicks: AxisTick[];
  }) => AxisTick[];
};

/** A way to scale and to write values. What it leaves out stays as on a plain axis. */
export type YAxisTemplate = Partial<YAxisHooks> & Partial<YAxisDefaults> & { name: string };

/** To create or to change one. */
export type YAxisRequest = Partial<YAxisHooks> &
  Partial<Omit<YAxisDefaults, 'gap'>> & {
    gap?: Partial<AxisGap>;
    id?: string;
    paneId?: string;
    name?: string;
  };
