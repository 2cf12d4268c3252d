/*
 * Turns pointer events on a leg's label into new strikes for the owner to apply. A press captures
 * the pointer and records a drag, moves update it and request an animation frame, and step then
 * pans the ruler and reports the strikes. The drag lives in refs, so moving it causes no render by
 * itself. Strikes and offset belong to the owner and come back through inputs, which step reads
 * from latest.current when the frame runs.
 */
import { type PointerEvent as ReactPointerEvent, type RefObject, useEffect, useRef } from 'react';
import { clamp } from '@/shared-core/format/numbers';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import { pointIn } from '@/ui/page-scale';
import { useLatest } from '@/ui/use-latest';
import { findStrikeAt, STRIKE_SELECTOR_CONSTANTS, type StrikeSelectorLayout } from './strike-layout';

/** The part of the ruler at each end in which a drag moves the ruler. */
const EDGE_PAN_RATIO = 0.1;
/** At most, with each movement of the pointer. */
const EDGE_PAN_PX = 12;

interface Inputs {
  rulerRef: RefObject<HTMLElement | null>;
  layout: StrikeSelectorLayout;
  offset: number;
  strikes: readonly number[];
  openOptions: readonly OptionItem[];
  onOptionStrikesChange: (strikes: ReadonlyMap<OptionItem, number>) => void;
  onOffsetChange: (offset: number) => void;
}

interface Drag {
  option: OptionItem;
  startX: number;
  /** How far it has been from its start. */
  distance: number;
  last: PointerEvent;
  frame: number;
}

/** Legs that are dragged along the ruler: one, or with Ctrl or Cmd all. */
export function useStrikeSelectorInteractions(inputs: Inputs) {
  const latest = useLatest(inputs);
  const drag = useRef<Drag | undefined>(undefined);
  const wasDragged = useRef(false);
  useEffect(() => () => cancelAnimationFrame(drag.current?.frame ?? 0), []);

  function step(): void {
    const { rulerRef, layout, strikes, openOptions, onOptionStrikesChange, onOffsetChange } = latest.current;
    const current = drag.current;
    if (!current || !rulerRef.current) return;
    // Cleared first, so that the next move can request a frame again.
    current.frame = 0;
    const { x } = pointIn(rulerRef.current, current.last);
    const offset = pan(layout, latest.current.offset, x);
    if (offset !== latest.current.offset) onOffsetChange(offset);
    // A leg that has left the strategy can't be moved any more.
    if (!openOptions.includes(current.option)) {
      // The list is searched by identity, so a drag goes on only while the owner still holds the
      // very object that was pressed.
      drag.current = undefined;
      return;
    }
    // Uses the offset just panned to, before the owner has rendered it. A leg at 3300 with 3350
    // under the pointer gives 50; with Ctrl a leg at 3400 then goes to 3450, within the layout's
    // bounds.
    const difference = findStrikeAt(layout, strikes, x + offset) - current.option.desiredStrike;
    if (difference === 0) return;
    const { minStrike, maxStrike } = layout;
    const moved = current.last.ctrlKey || current.last.metaKey ? openOptions : [current.option];
    onOptionStrikesChange(
      new Map(moved.map((leg) => [leg, clamp(leg.desiredStrike + difference, minStrike, maxStrike)])),
    );
  }

  return {
    isDragging: () => drag.current !== undefined,
    /** Whether the click that follows only ends a drag. */
    endsDrag: () => wasDragged.current,
    labelHandlers: (option: OptionItem) => ({
      onPointerDown(event: ReactPointerEvent<HTMLElement>): void {
        const ruler = inputs.rulerRef.current;
        if (event.button !== 0 || !ruler) return;
        event.currentTarget.setPointerCapture(event.pointerId);
        wasDragged.current = false;
        const startX = pointIn(ruler, event).x;
        drag.current = { option, startX, distance: 0, last: event.nativeEvent, frame: 0 };
      },
      onPointerMove({ nativeEvent }: ReactPointerEvent<HTMLElement>): void {
        const current = drag.current;
        const ruler = inputs.rulerRef.current;
        if (!current || !ruler) return;
        current.last = nativeEvent;
        // Keeps the farthest distance, so a pointer that returns to its start still counts as
        // dragged.
        current.distance = Math.max(
          current.distance,
          Math.abs(pointIn(ruler, nativeEvent).x - current.startX),
        );
        wasDragged.current = current.distance >= STRIKE_SELECTOR_CONSTANTS.DRAG_THRESHOLD;
        // Moves that arrive before the frame runs share it, and step sees the last of them.
        if (wasDragged.current) current.frame ||= requestAnimationFrame(step);
      },
      /** Released, or taken away by the system. */
      onLostPointerCapture(): void {
        // The last move may still wait for its frame. It is applied now, because step does nothing
        // once the drag is cleared.
        if (drag.current?.frame) {
          cancelAnimationFrame(drag.current.frame);
          step();
        }
        drag.current = undefined;
      },
    }),
  };
}

/**
 * The shift grows from 0 at the inner border of an end zone to the full step at the ruler's end.
 * With a width of 1000, x = 950 is halfway into the zone and gives 6 px, x = 1000 or beyond gives
 * 12, and x = 500 gives none.
 */
function pan({ viewportWidth, maxOffset }: StrikeSelectorLayout, offset: number, x: number): number {
  if (viewportWidth <= 0) return offset;
  const part = clamp(x / viewportWidth, 0, 1);
  const towardsStart = Math.max(0, EDGE_PAN_RATIO - part);
  const towardsEnd = Math.max(0, part - (1 - EDGE_PAN_RATIO));
  return clamp(offset + ((towardsEnd - towardsStart) / EDGE_PAN_RATIO) * EDGE_PAN_PX, 0, maxOffset);
}
