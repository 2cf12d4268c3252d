import type { Bounding, Coordinate } from '../bar';
import type { DrawPane } from '../pane/pane';
import type { SeparatorPane } from '../pane/separator-pane';
import type { DrawWidget } from '../widget/draw-widget';
import { REAL_SEPARATOR_HEIGHT, type SeparatorWidget } from '../widget/separator-widget';

export type Found = { pane: DrawPane | null; widget: DrawWidget | SeparatorWidget | null };

const holds = ({ left, top, width, height }: Readonly<Bounding>, { x, y }: Coordinate) =>
  x >= left && x <= left + width && y >= top && y <= top + height;

/** The part of the chart at a place; separators reach a little over their neighbours. */
export function findWidget(
  at: Coordinate,
  panes: readonly DrawPane[],
  separators: Iterable<SeparatorPane>,
  separatorSize: number,
): Found {
  const above = Math.round((REAL_SEPARATOR_HEIGHT - separatorSize) / 2);
  for (const separator of separators) {
    const { top, height, ...across } = separator.getBounding();
    const band = { ...across, top: top - above, height: REAL_SEPARATOR_HEIGHT };
    if (height > 0 && holds(band, at)) return { pane: null, widget: separator.getWidget() };
  }
  const pane = panes.find((one) => one.getBounding().height > 0 && holds(one.getBounding(), at)) ?? null;
  return { pane, widget: pane?.getWidgets().find((widget) => holds(widget.getBounding(), at)) ?? null };
}
