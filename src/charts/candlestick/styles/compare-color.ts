import type { Bar, Neighbours } from '../bar';
import type { BarColor, ChangeColors, CompareRule } from './style-types';

export type Change = 'up' | 'down' | 'noChange';

/** Which way a bar went, against its own open or the close before it. */
export function changeOf(current: Bar, prev: Bar | undefined, rule: CompareRule): Change {
  const reference = rule === 'current_open' ? current.open : (prev?.close ?? current.close);
  return current.close > reference ? 'up' : current.close < reference ? 'down' : 'noChange';
}

/** The colour of a bar: a given one, or that of its change. */
export function getCompareColor(
  data: Neighbours<Bar>,
  styles: ChangeColors & { compareRule: CompareRule },
  color: BarColor,
): string {
  if (typeof color === 'function') return color(data);
  if (color) return color;
  if (!data.current) return styles.noChangeColor;
  return styles[`${changeOf(data.current, data.prev, styles.compareRule)}Color`];
}
