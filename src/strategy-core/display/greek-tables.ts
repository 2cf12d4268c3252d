/*
 * Holds the tables that give each greek its order, symbol, label, output type and chart colour.
 * The key type is derived from the order list, so a greek added there must also be added to the
 * tables typed by it before the code compiles.
 */
import { OutputType } from '../strategy/output-type';

export const GREEK_DISPLAY_ORDER = ['delta', 'vega', 'gamma', 'theta'] as const;
export type GreekKey = (typeof GREEK_DISPLAY_ORDER)[number];

export const GREEK_SYMBOLS: Record<GreekKey, string> = { delta: 'Δ', vega: 'ν', gamma: 'Γ', theta: 'Θ' };

export const GREEK_LABELS: Record<GreekKey, string> = {
  delta: 'Delta',
  vega: 'Vega',
  gamma: 'Gamma',
  theta: 'Theta',
};

/** The output that charts each greek. */
export const GREEK_OUTPUT_TYPE_MAP = {
  delta: OutputType.Delta,
  vega: OutputType.Vega,
  gamma: OutputType.Gamma,
  theta: OutputType.Theta,
} as const satisfies Record<GreekKey, OutputType>;

/**
 * Keyed by output type, not by greek name: go through GREEK_OUTPUT_TYPE_MAP to find the colour of
 * a greek.
 */
export const GREEK_OUTPUT_COLORS = {
  [OutputType.Delta]: 'var(--chart-1)',
  [OutputType.Vega]: 'var(--chart-3)',
  [OutputType.Gamma]: 'var(--chart-2)',
  [OutputType.Theta]: 'var(--chart-4)',
} as const;
