import type { GexEvent, GexReplayFrame } from '@/http/gamma/gamma-contract';
import { clamp } from '@/shared-core/format/numbers';
import { anchoredEventCopy, type EventContext, type EventCopy } from '../events/event-copy';
import {
  eventMarkerInk,
  eventMarkerShortTag,
  isCriticalEventKind,
  isSecondaryEventKind,
} from '../records/event-kinds';
import { eventIdentityKey } from '../records/gex-event';
import { styleColor } from '../records/gex-palette';
import { frameTradingMin, nearestFrameIndex } from '../records/replay-frame';
import { tradingMinToClock, tsTradingMin } from '../records/trading-minute';

/** In trading minutes. */
export interface RailDomain {
  lo: number;
  hi: number;
}

/** A structural event on the rail; `pct` counts from its left end. */
export interface RailMark {
  key: string;
  ts: string;
  kind: string;
  pct: number;
  /** There is room for its tag. */
  tip: boolean;
  critical: boolean;
  color: string;
  label: string;
  detail: EventCopy;
}

export interface AxisTick {
  pct: number;
  label: string;
  major: boolean;
}

/** Of the slider. */
const THUMB_PX = 14;
const MIN_TIP_GAP_PCT = 4.5;
const MIN_AXIS_GAP_PCT = 5;
/** So wide a tag and a time are at least, with the room beside them. */
const [TAG_PX, LABEL_PX] = [32, 34];
const percentOf = (pixels: number, width: number) => (pixels / width) * 100;
/** An end is labelled unless a tick lies nearer. */
const END_GAP_PCT = 3;
/** So many minutes from the moment shown a mark counts as its own. */
const MARK_REACH = 20;

export function resolveRailDomain(
  frames: readonly GexReplayFrame[],
  fallback: RailDomain | null,
): RailDomain | null {
  const [first, last] = [frames[0], frames.at(-1)];
  if (!first || !last || frames.length < 2) return fallback;
  return { lo: frameTradingMin(first.ts), hi: frameTradingMin(last.ts) };
}

/** The rail is even in frames: a break between sessions takes no room. */
export function pctOnRail(
  frames: readonly GexReplayFrame[],
  minute: number,
  domain: RailDomain | null,
): number {
  if (frames.length >= 2) return (nearestFrameIndex(frames, minute) / (frames.length - 1)) * 100;
  if (!domain) return 50;
  const { lo, hi } = domain;
  return hi > lo ? clamp(((minute - lo) / (hi - lo)) * 100, 0, 100) : 100;
}

/** `width`: that of the rail, in pixels. */
export function buildRailMarks(
  events: readonly GexEvent[],
  frames: readonly GexReplayFrame[],
  domain: RailDomain | null,
  context: EventContext | null,
  width = Number.POSITIVE_INFINITY,
): RailMark[] {
  const marks = events
    .filter(({ kind }) => !isSecondaryEventKind(kind))
    .sort((one, other) => tsTradingMin(one.ts) - tsTradingMin(other.ts))
    .map((event) => ({
      key: eventIdentityKey(event),
      ts: event.ts,
      kind: event.kind,
      pct: pctOnRail(frames, tsTradingMin(event.ts), domain),
      tip: false,
      critical: isCriticalEventKind(event.kind),
      color: styleColor(eventMarkerInk(event.kind)),
      label: eventMarkerShortTag(event.kind),
      detail: anchoredEventCopy(event, context),
    }));
  const leastGap = Math.max(MIN_TIP_GAP_PCT, percentOf(TAG_PX, width));
  const tagged: number[] = [];
  for (const isCritical of [true, false]) {
    for (const mark of marks) {
      const isFree = tagged.every((pct) => Math.abs(mark.pct - pct) >= leastGap);
      if (mark.critical !== isCritical || !isFree) continue;
      mark.tip = true;
      tagged.push(mark.pct);
    }
  }
  return marks;
}

export function nearestRailMark(marks: readonly RailMark[], playhead: number | null): RailMark | undefined {
  if (playhead === null) return undefined;
  const distance = ({ ts }: RailMark) => Math.abs(tsTradingMin(ts) - playhead);
  const nearest = marks.reduce<RailMark | undefined>(
    (best, mark) => (best && distance(best) <= distance(mark) ? best : mark),
    undefined,
  );
  return nearest && distance(nearest) <= MARK_REACH ? nearest : undefined;
}

function niceStep(span: number): number {
  if (span <= 120) return 15;
  if (span <= 270) return 30;
  return span <= 540 ? 60 : 120;
}

export function buildAxisTicks(
  frames: readonly GexReplayFrame[],
  domain: RailDomain | null,
  width = Number.POSITIVE_INFINITY,
): AxisTick[] {
  if (!domain) return [];
  const { lo, hi } = domain;
  const step = niceStep(hi - lo);
  const tickAt = (minute: number, major: boolean) => ({
    pct: pctOnRail(frames, minute, domain),
    label: tradingMinToClock(minute),
    major,
  });
  const ticks: AxisTick[] = [];
  for (let minute = Math.ceil(lo / step) * step; minute <= hi + 0.001; minute += step) {
    ticks.push(tickAt(minute, step >= 60 || minute % 60 === 0));
  }
  for (const end of [tickAt(lo, true), tickAt(hi, true)]) {
    if (ticks.every(({ pct }) => Math.abs(pct - end.pct) >= END_GAP_PCT)) ticks.push(end);
  }
  const leastGap = Math.max(MIN_AXIS_GAP_PCT, percentOf(LABEL_PX, width));
  const kept: AxisTick[] = [];
  for (const tick of ticks.sort((one, other) => one.pct - other.pct)) {
    const last = kept.at(-1);
    if (!last || tick.pct - last.pct >= leastGap) kept.push(tick);
    else if (tick.major && !last.major) kept[kept.length - 1] = tick;
  }
  return kept;
}

/** Over the middle of the slider's thumb, which stays inside its track. */
export const alignCenterLeft = (pct: number): string =>
  `calc(${pct}% + ${THUMB_PX / 2 - (pct / 100) * THUMB_PX}px)`;
