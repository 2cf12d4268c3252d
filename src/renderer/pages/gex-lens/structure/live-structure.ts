import type {
  GexEvent,
  GexExpiryEntry,
  GexLiveStructure,
  GexReplayFrame,
  GexStrikeRow,
} from '@/http/gamma/gamma-contract';
import { formatTime } from '@/shared-core/clock';

type ByExpiry<Entry> = Readonly<Record<string, readonly Entry[]>>;

const NONE: readonly never[] = [];

/** What a list by months holds for one of them. */
export const pickExpiryBucket = <Entry>(lists: ByExpiry<Entry> | undefined, expiry: string) =>
  lists?.[expiry] ?? (NONE as readonly Entry[]);

export const resolveExpiryEntry = (
  expiries: readonly GexExpiryEntry[],
  expiry: string,
): GexExpiryEntry | undefined => expiries.find(({ code }) => code === expiry);

const ZONED = /(?:Z|[+-]\d{2}:\d{2})$/;

/** A time that doesn't say its zone tells nothing. */
export function zonedInstant(text: string | null | undefined): number | null {
  const instant = text && ZONED.test(text) ? Date.parse(text) : Number.NaN;
  return Number.isFinite(instant) ? instant : null;
}

/** For a structure that is the last one of an earlier session. */
export function snapshotAsOfLabel(live: GexLiveStructure): string | null {
  if (!live.awaiting_session) return null;
  const instant = zonedInstant('data_asof' in live ? live.data_asof : (live as GexLiveStructure).updated_at);
  return instant === null ? null : `数据截至 ${formatTime(instant, 'MM-DD HH:mm')}`;
}

/** Prices at which the exposure changes its character. */
export interface GexLevels {
  callWall: number | null;
  putWall: number | null;
  gammaFlip: number | null;
}

/** What the chart draws of a month. */
export interface GexChartOverlay extends GexLevels {
  strikes: readonly GexStrikeRow[];
}

export interface GexChartStructure extends GexChartOverlay {
  events: readonly GexEvent[];
}

const NO_LEVELS: GexLevels = { callWall: null, putWall: null, gammaFlip: null };
export const EMPTY_STRUCTURE: GexChartStructure = { ...NO_LEVELS, strikes: NONE, events: NONE };

export const levelsOf = (
  record: Pick<GexExpiryEntry['agg'], 'call_wall' | 'put_wall' | 'gamma_flip'>,
): GexLevels => ({
  callWall: record.call_wall ?? null,
  putWall: record.put_wall ?? null,
  gammaFlip: record.gamma_flip ?? null,
});

export function selectChartStructure(live: GexLiveStructure, expiry: string): GexChartStructure {
  const levels = resolveExpiryEntry(live.expiries, expiry)?.agg;
  return {
    ...(levels ? levelsOf(levels) : NO_LEVELS),
    strikes: pickExpiryBucket(live.strikes, expiry),
    events: live.awaiting_session ? NONE : pickExpiryBucket(live.events_by_exp, expiry),
  };
}

/** Of a past moment only the levels are known, not the strikes. */
export const selectChartOverlay = (
  structure: GexChartStructure,
  frame: GexReplayFrame | null,
): GexChartOverlay => (frame ? { ...levelsOf(frame), strikes: NONE } : structure);
