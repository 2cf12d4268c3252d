import type { PricedBar } from '@/charts/canvas/contract';

/** Two averages over the candles, and the volumes: the same for all. */
export const PERIODS = [20, 60];

export type Engine = {
  /** A turn of the wheel, in and out again. */
  wheel: (round: number) => void;
  pan: (round: number) => void;
  tick: (round: number) => void;
  remove: () => void;
};
export type CreateEngine = (element: HTMLElement, bars: readonly PricedBar[], visible: number) => Engine;
