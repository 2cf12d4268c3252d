import { clamp } from '@/shared-core/format/numbers';
import type { PaneLayout } from '../contract';
import { AXIS_PADDING, axisColumnForLabel, BADGE_HEIGHT, paneY } from './axis-places';
import { readableOn } from './colors';
import { latestPriceColor, readLatestPrice } from './latest-price';
import type { LabelAxis, PaintFrame } from './paint-frame';
import type { Pen } from './pen';

const PRIORITIES = { 'last-price': 3, 'managed-last': 2, 'price-line': 1 };

type BadgePlace = {
  position: 'left' | 'right';
  column: number;
  left: number;
  preferredY: number;
  paneTop: number;
  paneBottom: number;
};
type PriceAxisBadge = BadgePlace & {
  id: string;
  kind: keyof typeof PRIORITIES;
  text: string;
  color: string;
};

function placeBadge(
  frame: PaintFrame,
  layout: PaneLayout | undefined,
  scaleId: string,
  value: number,
  labelAxis: LabelAxis,
): BadgePlace | undefined {
  if (!layout) return undefined;
  const preferredY = paneY(frame, layout, scaleId, value);
  const column = axisColumnForLabel(frame, layout.pane, scaleId, labelAxis);
  if (preferredY === undefined || !column) return undefined;
  return { ...column, preferredY, paneTop: layout.top, paneBottom: layout.top + layout.height };
}

function collectPriceAxisBadges(frame: PaintFrame): PriceAxisBadge[] {
  const { look, layouts, geometry, scales } = frame;
  const badges: PriceAxisBadge[] = [];
  const add = (place: BadgePlace | undefined, badge: Omit<PriceAxisBadge, keyof BadgePlace>) => {
    if (place) badges.push({ ...badge, ...place });
  };
  const [main] = layouts;
  const scaleId = main?.pane.priceScales[0]?.id;
  const latest = readLatestPrice(frame);
  if (look.lastPrice.visible && look.lastPrice.labelVisible && scaleId && latest) {
    const text = scales.format(scaleId, scales.shown(scaleId, latest.close));
    const place = placeBadge(frame, main, scaleId, latest.close, 'own');
    add(place, { id: 'last-price', kind: 'last-price', text, color: latestPriceColor(frame) });
  }
  for (const [at, mark] of frame.lastValues.entries()) {
    const { paneId, priceScaleId, value, color, labelVisible, labelAxis } = mark;
    if (!labelVisible) continue;
    const place = placeBadge(frame, geometry.paneLayout(paneId), priceScaleId, value, labelAxis);
    add(place, {
      // Several series may share a scale.
      id: `managed-last:${at}`,
      kind: 'managed-last',
      text: scales.format(priceScaleId, scales.shown(priceScaleId, value)),
      color,
    });
  }
  for (const { id, paneId, priceScaleId, price, labelColor, axisLabelVisible } of frame.priceLines) {
    if (!axisLabelVisible) continue;
    const place = placeBadge(frame, geometry.paneLayout(paneId), priceScaleId, price, 'auto');
    const text = scales.format(priceScaleId, scales.shown(priceScaleId, price));
    add(place, { id: `price-line:${id}`, kind: 'price-line', text, color: labelColor });
  }
  return badges;
}

const nearestTo = (y: number, placed: readonly { y: number }[]) =>
  placed.reduce<{ y: number } | undefined>(
    (nearest, one) => (nearest && Math.abs(nearest.y - y) <= Math.abs(one.y - y) ? nearest : one),
    undefined,
  );

/**
 * Moves badges apart that would cover each other, the more important ones last. The last price and the last values
 * always stay; a line's badge that finds no room goes.
 */
export function resolvePriceAxisBadgeLayout(
  badges: readonly PriceAxisBadge[],
): (PriceAxisBadge & { y: number })[] {
  const isBeside = (one: PriceAxisBadge) => (two: PriceAxisBadge) =>
    one.position === two.position && one.column === two.column;
  const columns = badges.filter((badge, at) => badges.findIndex(isBeside(badge)) === at);
  return columns.flatMap((first) => {
    const column = badges.filter(isBeside(first));
    const placed: (PriceAxisBadge & { y: number })[] = [];
    const byImportance = column.toSorted(
      (one, two) => PRIORITIES[two.kind] - PRIORITIES[one.kind] || one.preferredY - two.preferredY,
    );
    for (const badge of byImportance) {
      const half = BADGE_HEIGHT / 2;
      const { paneTop, paneBottom } = badge;
      const inPane = (y: number) =>
        clamp(y, Math.min(paneTop + half, paneBottom), Math.max(paneTop, paneBottom - half));
      const overlapping = (y: number) => placed.find((one) => Math.abs(one.y - y) < BADGE_HEIGHT);
      const beside = (y: number, other: { y: number }) =>
        inPane(y >= other.y ? other.y + BADGE_HEIGHT : other.y - BADGE_HEIGHT);
      let y = inPane(badge.preferredY);
      const attempts = Math.ceil((paneBottom - paneTop) / BADGE_HEIGHT) + 1;
      for (let attempt = 0; attempt < attempts; attempt++) {
        const other = overlapping(y);
        if (!other) break;
        y = beside(y, other);
      }
      if (overlapping(y)) {
        if (badge.kind === 'price-line') continue;
        y = beside(y, nearestTo(y, placed)!);
      }
      placed.push({ ...badge, y });
    }
    return placed;
  });
}

const placed = new WeakMap<PaintFrame, (PriceAxisBadge & { y: number })[]>();

/** Worked out once a frame: the axis makes room for them before they are drawn. */
export function placePriceAxisBadges(frame: PaintFrame): readonly (PriceAxisBadge & { y: number })[] {
  let badges = placed.get(frame);
  if (!badges) {
    badges = resolvePriceAxisBadgeLayout(collectPriceAxisBadges(frame));
    placed.set(frame, badges);
  }
  return badges;
}

type AxisLabel = Pick<BadgePlace, 'position' | 'left'> & { y: number; text: string; color: string };

/** A filled label whose figures stand under those of the axis. */
export function drawAxisLabel(frame: PaintFrame, pen: Pen, label: AxisLabel, textColor: string): void {
  const width = frame.geometry.columnWidth(label.position);
  pen.box(label.left + 1, label.y - BADGE_HEIGHT / 2, width - 1, BADGE_HEIGHT, label.color);
  const isLeft = label.position === 'left';
  const x = isLeft ? label.left + AXIS_PADDING : label.left + width - AXIS_PADDING;
  pen.write(label.text, x, label.y, textColor, isLeft ? 'left' : 'right');
}

/** A badge of which the crosshair's label would show half a figure keeps its colour alone. */
export function drawPriceAxisBadges(frame: PaintFrame, pen: Pen, covered: ReadonlySet<unknown>): void {
  const { theme, fonts } = frame;
  pen.context.save();
  pen.context.font = fonts.axis;
  pen.context.textBaseline = 'middle';
  // The most important one lies on top.
  for (const badge of placePriceAxisBadges(frame).toReversed())
    drawAxisLabel(
      frame,
      pen,
      covered.has(badge.id) ? { ...badge, text: '' } : badge,
      readableOn(badge.color, theme.axis.priceLabelText),
    );
  pen.context.restore();
}
