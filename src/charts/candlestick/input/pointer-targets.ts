/*
 * Finds the widget under a place on the chart and hands it events in its own coordinates. It also
 * remembers which widget is hovered, so that a change of widget sends an enter to the new one and
 * a leave to the old one. Gestures look up a target with find and pass the result on, either to
 * dispatch, which converts the event itself, or to hover, which expects it converted.
 */
import type { Coordinate } from '../bar';
import { WidgetNameConstants } from '../constants';
import type { ChartPointerEvent, PointerEventName } from '../eventful';
import type { DrawPane } from '../pane/pane';
import type { SeparatorPane } from '../pane/separator-pane';
import type { StoreImp } from '../store/store';
import { type Found, findWidget } from './find-widget';

export type PointerTargetsNeeds = {
  store: Pick<StoreImp, 'getStyles' | 'isOverlayDrawing'>;
  /**
   * The lists are read at each search, so panes added or removed later are found.
   */
  areas: {
    readonly panes: readonly DrawPane[];
    readonly separators: ReadonlyMap<DrawPane, SeparatorPane>;
  };
  redrawOverlays: () => void;
};
export type PointerTargets = ReturnType<typeof createPointerTargets>;

const NOTHING: Found = { pane: null, widget: null };
/**
 * So far from the chart that a move there touches nothing drawn.
 */
const OUTSIDE: ChartPointerEvent = { x: -1e6, y: -1e6, fromPageLeft: -1e6, fromPageTop: -1e6 };

/**
 * Only x and y change; the page places stay. In a widget whose left is 50, an x of 300 becomes
 * 250. Without a widget the same event comes back.
 */
export function localTo({ widget }: Found, event: ChartPointerEvent): ChartPointerEvent {
  if (!widget) return event;
  const { left, top } = widget.getBounding();
  return { ...event, x: event.x - left, y: event.y - top };
}

/** Hands every event to the part of the chart under the pointer. */
export function createPointerTargets({ store, areas, redrawOverlays }: PointerTargetsNeeds) {
  let hovered = NOTHING;

  function hover(found: Found, event: ChartPointerEvent): void {
    const { widget } = hovered;
    // Compares widgets, so moving about within one sends neither enter nor leave.
    if (widget === found.widget) return;
    // Set before the events go out, so a handler that leads back here finds the new state.
    hovered = found;
    found.widget?.dispatchEvent('mouseEnterEvent', event);
    widget?.dispatchEvent('mouseLeaveEvent', event);
    // Whatever was lit up under the pointer there is no longer. A drawing being placed keeps its last point.
    if (widget?.getName() === WidgetNameConstants.MAIN && !store.isOverlayDrawing()) {
      widget.dispatchEvent('mouseMoveEvent', OUTSIDE);
    }
  }

  return {
    find: (at: Coordinate): Found =>
      findWidget(at, areas.panes, areas.separators.values(), store.getStyles().separator.size),

    /** True when something there consumed it. */
    dispatch(name: PointerEventName, found: Found, event: ChartPointerEvent): boolean {
      // Takes the event in the chart's places; one already converted would be shifted twice.
      const consumed = found.widget?.dispatchEvent(name, localTo(found, event)) ?? false;
      if (consumed) redrawOverlays();
      return consumed;
    },

    hover,
    // Hovering over nothing sends the old widget its leave, and a later return counts as entering
    // anew.
    leave: (event: ChartPointerEvent) => hover(NOTHING, event),
  };
}
