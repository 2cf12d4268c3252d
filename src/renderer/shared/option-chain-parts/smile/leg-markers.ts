import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { OptionLeg } from '@/strategy-core/legs/leg-types';
import type { IvPoint } from './iv-points';

export interface LegMarker {
  readonly key: string;
  readonly x: number;
  readonly y: number;
}

const keyOf = (contractCode: string, orderSide: string) => `${contractCode}\0${orderSide}`;

/** The triangles of the picked legs, in the chart's own pixels. */
export function placeLegMarkers(
  points: readonly IvPoint[],
  legs: readonly OptionLeg[],
  expiration: string,
  toPixels: (value: IvPoint['value']) => readonly number[] | undefined,
): LegMarker[] {
  const picked = new Set(
    legs
      .filter((leg) => String(leg.expiration) === expiration)
      .map((leg) => keyOf(leg.contract_code ?? '', leg.orderSide)),
  );
  if (picked.size === 0) return [];
  return points.flatMap(({ id, priceType, value }) => {
    const key = keyOf(id, priceType === 'ask' ? 'buy' : 'sell');
    const [x, y] = picked.has(key) ? (toPixels(value) ?? []) : [];
    return isFiniteNumber(x) && isFiniteNumber(y) ? [{ key, x, y }] : [];
  });
}

export const areSameMarkers = (a: readonly LegMarker[], b: readonly LegMarker[]): boolean =>
  a.length === b.length &&
  a.every((marker, index) => {
    const other = b[index];
    return other?.key === marker.key && other.x === marker.x && other.y === marker.y;
  });
