/*
 * Remembers which drawing figure is pressed, hovered and clicked, and tells handlers when the
 * hover or the selection passes from one drawing to another. Pressing is merely stored; hovering
 * also changes drawing levels and therefore sorts the list.
 */
import type { OverlayPointerHandler, OverlayPointerInfo } from '../contract';
import { nothingAt } from '../drawings/figure-events';
import type { OverlayList } from './overlay-list';

type DrawingPointerNeeds = {
  overlays: OverlayList;
  /** On all panes without ids. */
  redrawOverlays: (paneIds?: ReadonlySet<string>) => void;
};

const isSame = (one: OverlayPointerInfo, other: OverlayPointerInfo) =>
  one.overlay?.id === other.overlay?.id &&
  one.figureType === other.figureType &&
  one.figureIndex === other.figureIndex;

/** Which drawings are pressed, hovered and selected. */
export function createDrawingPointer({ overlays, redrawOverlays }: DrawingPointerNeeds) {
  let pressed = nothingAt('');
  let hovered = nothingAt('');
  let clicked = nothingAt('');

  return {
    getPressedOverlayInfo: () => pressed,
    setPressedOverlayInfo(info: OverlayPointerInfo): void {
      pressed = info;
    },

    getHoverOverlayInfo: () => hovered,
    /** The hovered drawing lies above all others while it is hovered. */
    setHoverOverlayInfo(
      info: OverlayPointerInfo,
      enter: OverlayPointerHandler,
      leave: OverlayPointerHandler,
    ): void {
      const previous = hovered;
      if (isSame(previous, info)) return;
      // Stored before the handlers run, so they read the new hover. Moving between two figures of
      // one drawing ends at the next line: the info is renewed, but nobody leaves or enters.
      hovered = info;
      if (previous.overlay?.id === info.overlay?.id) return;
      let handled = false;
      if (previous.overlay) {
        if (!previous.overlay.fixedZLevel) {
          // Gives back the level that was saved on entering.
          previous.overlay.override({ zLevel: previous.overlay.getPrevZLevel() });
        }
        handled = leave(previous.overlay, previous.figure);
      }
      if (info.overlay) {
        if (!info.overlay.fixedZLevel) {
          // The level must be saved before the override, or the raised one would be restored on
          // leaving.
          info.overlay.setPrevZLevel(info.overlay.zLevel);
          info.overlay.override({ zLevel: Number.MAX_SAFE_INTEGER });
        }
        // The call stands first in the expression, so enter runs even when leave has already
        // returned true.
        handled = enter(info.overlay, info.figure) || handled;
      }
      overlays.sort();
      // A handler that returns true takes over the redraw.
      if (!handled) redrawOverlays();
    },

    getClickOverlayInfo: () => clicked,
    setClickOverlayInfo(
      info: OverlayPointerInfo,
      select: OverlayPointerHandler,
      deselect: OverlayPointerHandler,
    ): void {
      const previous = clicked;
      if (isSame(previous, info)) return;
      clicked = info;
      if (previous.overlay?.id === info.overlay?.id) return;
      if (previous.overlay) deselect(previous.overlay, previous.figure);
      if (info.overlay) select(info.overlay, info.figure);
      // The selection may pass from one pane to another, so both are redrawn; the set makes it one
      // when they are the same.
      redrawOverlays(new Set([info.paneId, previous.paneId].filter((id) => id !== '')));
    },
  };
}
