import type { Direction } from '@/ctp-trading/vocabulary/directions';

/** Orders to buy look like a rise, those to sell like a fall. */
export const orderLook = (direction: Direction) =>
  direction === 'LONG'
    ? ({ ink: 'text-up', edge: 'border-up', fill: 'bg-buy', stroke: 'var(--zent-red)' } as const)
    : ({ ink: 'text-down', edge: 'border-down', fill: 'bg-sell', stroke: 'var(--zent-green)' } as const);

/** From the right edge of the chart, where the prices are, to that of the labels. */
export const LABEL_PLACE = 'absolute right-18 -translate-y-1/2';
export const LABEL_LOOK =
  'flex h-6 items-center rounded-md border bg-card px-1.5 text-2xs whitespace-nowrap tabular-nums';

/** The pointer on it picks no price of the chart. */
export const CHART_LABEL = { 'data-chart-label': '' } as const;
