/** What the chart of an option's widget shows: the option, or the contract under it. */
export type ChartTarget = 'option' | 'underlying';

export const readChartTarget = (value: unknown): ChartTarget =>
  value === 'underlying' ? 'underlying' : 'option';
