import type { OptionItem } from '@/strategy-core/strategy/option-item';
import { getTrackPosition, STRIKE_SELECTOR_CONSTANTS, type StrikeSelectorLayout } from './strike-layout';

/** A strike that is out of sight has its label at that end of the ruler. */
type LabelEdge = 'none' | 'left' | 'right';

export interface PlacedLabel {
  item: OptionItem;
  edge: LabelEdge;
  /** Of the label's middle, from the ruler's left end. */
  x: number;
  /** Labels that would cover each other stand above each other. */
  level: number;
  /** The lots of all legs like this one. */
  stackCount: number;
}

type Leg = Pick<OptionItem, 'desiredStrike' | 'strike' | 'isCall' | 'isLong' | 'size' | 'instrument'>;

const getKind = ({ desiredStrike, isCall, isLong, instrument }: Leg) =>
  `${desiredStrike.toFixed(2)}/${isCall}/${isLong}/${instrument.series.value}`;

export function getStackCount(legs: readonly Leg[], leg: Leg): number {
  const kind = getKind(leg);
  return legs.filter((other) => getKind(other) === kind).reduce((sum, { size }) => sum + size, 0);
}

const CHARACTER_WIDTH = 7;
const LABEL_PADDING = 30;

/** Roughly: with the tags at its corners. */
const getLabelWidth = ({ strike }: Leg) => String(strike).length * CHARACTER_WIDTH + LABEL_PADDING;

export function placeLabels(
  legs: readonly OptionItem[],
  layout: StrikeSelectorLayout,
  offset: number,
): PlacedLabel[] {
  const { LABEL_EDGE_PAD } = STRIKE_SELECTOR_CONSTANTS;
  const farEnd = layout.viewportWidth - LABEL_EDGE_PAD;
  const place = (item: OptionItem): PlacedLabel => {
    const x = getTrackPosition(layout, item.desiredStrike) - offset;
    const edge = x < LABEL_EDGE_PAD ? 'left' : x > farEnd ? 'right' : 'none';
    const shown = { none: x, left: LABEL_EDGE_PAD, right: farEnd }[edge];
    return { item, edge, x: shown, level: 0, stackCount: getStackCount(legs, item) };
  };
  // In the order of the legs: an element that changes its place in the page would lose the pointer that drags it.
  const labels = legs.map(place);
  const byStrike = labels.toSorted((a, b) => a.item.desiredStrike - b.item.desiredStrike);
  byStrike.forEach((label, index) => {
    const before = byStrike.slice(0, index).filter((other) => isInTheWay(label, other));
    const taken = new Set(before.map(({ level }) => level));
    const like = before.find(({ item }) => getKind(item) === getKind(label.item));
    while (!like && taken.has(label.level)) label.level++;
    if (like) label.level = like.level;
  });
  return labels;
}

/** Labels of bought legs stand above the ruler, those of sold ones below it. */
function isInTheWay(label: PlacedLabel, other: PlacedLabel): boolean {
  if (label.item.isLong !== other.item.isLong || label.edge !== other.edge) return false;
  const room = (getLabelWidth(label.item) + getLabelWidth(other.item)) / 2;
  return label.edge !== 'none' || Math.abs(label.x - other.x) < room;
}
