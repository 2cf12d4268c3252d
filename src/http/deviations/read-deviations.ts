import { isRecord, readFields, readList, toFigureOrNull, toTextOrNull } from '@/shared-core/records';
import type {
  DeviationTimelinePoint,
  DevlensDetector,
  DevlensEpisode,
  DevlensFeed,
  DevlensFlagDefinition,
  DevlensLeg,
} from './deviations-contract';

type Fields = Readonly<Record<string, unknown>>;

function readLeg({ opt, side, ...leg }: Fields): DevlensLeg | null {
  const figures = readFields(leg, ['strike', 'px', 'qty'], toFigureOrNull);
  const isNamed = (opt === 'C' || opt === 'P') && (side === 'ask' || side === 'bid');
  return isNamed && figures.strike !== null ? { ...figures, strike: figures.strike, opt, side } : null;
}

/** The legs of an event stand together: without one of them the others are another position. */
export function readLegs(legs: unknown): DevlensLeg[] {
  const read = readList(legs, readLeg);
  return Array.isArray(legs) && read.length === legs.length ? read : [];
}

const AMOUNTS = ['net_cny', 'max_rel_spread', 'min_oi'] as const;
const TIMES = ['visible_s', 'max_quote_age_s', 'last_seen_ms'] as const;

function readEpisode(episode: Fields): DevlensEpisode | null {
  const { id, sym, detector } = readFields(episode, ['id', 'sym', 'detector'], toTextOrNull);
  if (id === null || sym === null || detector === null) return null;
  const { flags, economics } = episode;
  return {
    ...readFields(episode, AMOUNTS, toFigureOrNull),
    ...readFields(episode, TIMES, toFigureOrNull),
    ...readFields(episode, ['tier', 'tier_note', 'status'], toTextOrNull),
    ...{ id, sym, detector },
    series: toTextOrNull(episode.series) ?? sym,
    flags: isRecord(flags) ? flags : {},
    legs: readLegs(episode.legs),
    economics: isRecord(economics) ? readFields(economics, ['mult', 'fee_cny'], toFigureOrNull) : null,
  };
}

export function readFeed(feed: unknown): DevlensFeed {
  if (!isRecord(feed) || !isRecord(feed.as_of)) throw new TypeError('Invalid feed: its state is required');
  const { state, last_tick_ms } = feed.as_of;
  return {
    as_of: { state: toTextOrNull(state), last_tick_ms: toFigureOrNull(last_tick_ms) },
    data: readList(feed.data, readEpisode),
  };
}

export function readDetector(detector: Fields): DevlensDetector | null {
  const id = toTextOrNull(detector.id);
  if (id === null) return null;
  const texts = ['name_zh', 'boundary_zh', 'boundary_formula', 'formula_note'] as const;
  const { known_limitations: limits } = detector;
  const known_limitations = (Array.isArray(limits) ? limits : []).filter(
    (limit) => typeof limit === 'string',
  );
  return { ...readFields(detector, texts, toTextOrNull), id, known_limitations };
}

export function readFlag(flag: Fields): DevlensFlagDefinition | null {
  const code = toTextOrNull(flag.code);
  return code === null ? null : { ...readFields(flag, ['meaning_zh', 'trigger_zh'], toTextOrNull), code };
}

export function readSymbol(entry: Fields): { sym: string; name: string } | null {
  const { sym, name } = readFields(entry, ['sym', 'name'], toTextOrNull);
  return sym && name ? { sym, name } : null;
}

export function readPoint(point: Fields): DeviationTimelinePoint | null {
  const { ts_ms, net_cny } = readFields(point, ['ts_ms', 'net_cny'], toFigureOrNull);
  return ts_ms === null || net_cny === null ? null : { ts_ms, net_cny };
}
