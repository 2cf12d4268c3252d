import type { PricedBar } from '@/charts/canvas/contract';
import type { BenchedChart } from '../../charts/page/benched-chart';

/** Two averages over the candles, and the volumes: the same for all. */
export const PERIODS = [20, 60];

export type CreateEngine = (
  element: HTMLElement,
  bars: readonly PricedBar[],
  visible: number,
) => BenchedChart;
