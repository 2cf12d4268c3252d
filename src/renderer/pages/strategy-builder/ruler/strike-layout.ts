import { clamp, isFiniteNumber } from '@/shared-core/format/numbers';
import type { OptionItem } from '@/strategy-core/strategy/option-item';

/** In pixels of the page. */
export const STRIKE_SELECTOR_CONSTANTS = {
  RULER_HEIGHT: 40,
  /** The room of one strike's figure on the ruler. */
  LABEL_WIDTH: 44,
  LABEL_SPACING: 8,
  /** Where a leg's label stands whose strike is out of sight. */
  LABEL_EDGE_PAD: 28,
  LABEL_EDGE_STACK_PX: 14,
  /** A press that moves farther is a drag. */
  DRAG_THRESHOLD: 5,
} as const;

/** Between neighbouring strikes. */
const MIN_STRIKE_GAP_PX = 24;

export interface StrikeSelectorLayout {
  viewportWidth: number;
  /** Over which the strikes are spread. */
  contentWidth: number;
  /** Room beside the strikes, so that the price can stand in the middle. */
  leftPad: number;
  rightPad: number;
  trackWidth: number;
  maxOffset: number;
  /** Puts the price into the middle. */
  initialOffset: number;
  minStrike: number;
  maxStrike: number;
}

export function buildStrikeSelectorLayout({
  viewportWidth: width,
  strikes,
  underlyingPrice,
}: {
  viewportWidth: number;
  strikes: readonly number[];
  underlyingPrice?: number | null;
}): StrikeSelectorLayout {
  const viewportWidth = Math.max(0, width);
  const sorted = strikes.toSorted((a, b) => a - b);
  const [minStrike = 0, maxStrike = 0] = [sorted[0], sorted.at(-1)];
  const densest = Math.min(...sorted.slice(1).map((strike, index) => strike - sorted[index]!));
  const needed = densest > 0 ? ((maxStrike - minStrike) / densest) * MIN_STRIKE_GAP_PX : 0;
  const contentWidth = viewportWidth > 0 ? Math.max(viewportWidth, needed || 0) : 0;
  const scale = { contentWidth, minStrike, maxStrike };

  const spot = isFiniteNumber(underlyingPrice) ? getContentPosition(scale, underlyingPrice) : undefined;
  const leftPad = spot === undefined ? 0 : Math.max(0, viewportWidth / 2 - spot);
  const rightPad = spot === undefined ? 0 : Math.max(0, viewportWidth / 2 - (contentWidth - spot));
  const trackWidth = leftPad + contentWidth + rightPad;
  const maxOffset = Math.max(0, trackWidth - viewportWidth);
  const initialOffset = spot === undefined ? 0 : clamp(leftPad + spot - viewportWidth / 2, 0, maxOffset);
  return { ...scale, viewportWidth, leftPad, rightPad, trackWidth, maxOffset, initialOffset };
}

type Scale = Pick<StrikeSelectorLayout, 'contentWidth' | 'minStrike' | 'maxStrike'>;

/** A lone strike stands in the middle. */
function getContentPosition({ contentWidth, minStrike, maxStrike }: Scale, price: number): number {
  if (maxStrike === minStrike) return contentWidth / 2;
  return ((price - minStrike) / (maxStrike - minStrike)) * contentWidth;
}

export const getTrackPosition = (layout: StrikeSelectorLayout, price: number): number =>
  layout.leftPad + getContentPosition(layout, price);

/** The listed strike at a place on the track; of two equally near ones the lower. */
export function findStrikeAt(
  { contentWidth, leftPad, minStrike, maxStrike }: StrikeSelectorLayout,
  strikes: readonly number[],
  trackPosition: number,
): number {
  const part = contentWidth > 0 ? clamp(trackPosition - leftPad, 0, contentWidth) / contentWidth : 0;
  return findClosestStrike(strikes, minStrike + (maxStrike - minStrike) * part);
}

export const findClosestStrike = (strikes: readonly number[], price: number): number =>
  strikes.reduce((closest, strike) => {
    const gain = Math.abs(closest - price) - Math.abs(strike - price);
    return gain > 0 || (gain === 0 && strike < closest) ? strike : closest;
  }, Number.POSITIVE_INFINITY);

/** The next one on the ruler that a leg's own month lists, too: later months may have fewer. */
export function findNextStrike(
  strikes: readonly number[],
  { desiredStrike, instrument: { series } }: OptionItem,
  direction: number,
): number | undefined {
  const listed = strikes.filter((strike) => series.strikes.has(strike));
  return listed[listed.indexOf(findClosestStrike(listed, desiredStrike)) + direction];
}

/** The strikes whose figure is written: as many as have room. */
export function calculateVisibleMainTicks(strikes: readonly number[], scale: Scale): ReadonlySet<number> {
  const { LABEL_WIDTH, LABEL_SPACING } = STRIKE_SELECTOR_CONSTANTS;
  const room = LABEL_WIDTH + LABEL_SPACING;
  const { contentWidth } = scale;
  if (contentWidth <= 0 || strikes.length === 0) return new Set();
  const sorted = strikes.toSorted((a, b) => a - b);
  const most = Math.floor(contentWidth / room);
  if (sorted.length <= most) return new Set(sorted);
  const step = Math.ceil(sorted.length / most);
  const labelled = sorted.filter((_, index) => index % step === 0 && index < sorted.length - 1);
  const [previous, last] = [labelled.at(-1), sorted.at(-1)!];
  const distance =
    getContentPosition(scale, last) - (previous === undefined ? -room : getContentPosition(scale, previous));
  return new Set(distance >= room ? [...labelled, last] : labelled);
}
