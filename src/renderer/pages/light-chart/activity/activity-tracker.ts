import { DAY_MS, dayCode, SECOND_MS } from '@/shared-core/clock';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';
import {
  ACTIVITY_METRICS,
  type ActivityMetric,
  type OptionChainActivityField,
  type OptionChainActivityWindow,
  windowFor,
  withPoint,
} from './activity-field';

/** What the provider said of one option at one moment. A figure that is null was sent, and was none. */
export interface OptionChainActivitySample extends Partial<Record<ActivityMetric, number | null>> {
  /** C:3000 */
  readonly key: string;
  readonly providerTimeMs: number;
  readonly receivedAtMs: number;
  readonly tradingDay?: string;
}

type Windows = Readonly<Record<'s5' | 's30', OptionChainActivityWindow>>;

export interface OptionChainActivityRow extends Readonly<Record<ActivityMetric, Windows>> {
  readonly key: string;
  readonly providerTimeMs: number;
  readonly receivedAtMs: number;
}

export interface OptionChainActivitySnapshot {
  readonly rows: ReadonlyMap<string, OptionChainActivityRow>;
  /** The latest of all. */
  readonly providerTimeMs?: number;
  readonly receivedAtMs?: number;
}

interface OptionState {
  readonly providerTimeMs: number;
  readonly receivedAtMs: number;
  /** Speeds are not measured across the end of one. */
  readonly session: string;
  readonly fields: Readonly<Record<ActivityMetric, OptionChainActivityField>>;
}

const MOST_GAP_MS = 15 * SECOND_MS;
const STALE_AFTER_MS = 15 * SECOND_MS;
/** So far a provider's clock may be ahead. */
const MOST_LEAD_MS = 5 * SECOND_MS;
const LAST_MOMENT = 100_000_000 * DAY_MS;

const isValid = (metric: ActivityMetric, value: number | null | undefined): value is number =>
  metric === 'volume' ? isFiniteNumber(value) && value >= 0 : isUsablePrice(value);

const allFields = (field: OptionChainActivityField): OptionState['fields'] => ({
  volume: field,
  bid: field,
  ask: field,
  last: field,
});

/** Whether a sample can be placed in time at all. */
export const isPlausible = (providerTimeMs: number, receivedAtMs: number): boolean =>
  providerTimeMs >= 0 && providerTimeMs <= LAST_MOMENT && providerTimeMs - receivedAtMs <= MOST_LEAD_MS;

/** Measures how fast volume and prices of options move, from the provider's own times alone. */
export function createOptionChainActivityTracker({ tickSize }: { tickSize: number | undefined }) {
  const states = new Map<string, OptionState>();

  return {
    /** False for a sample that says nothing new, or nothing that can be used. */
    ingest(sample: OptionChainActivitySample): boolean {
      const { key, providerTimeMs, receivedAtMs } = sample;
      const sent = ACTIVITY_METRICS.filter((metric) => sample[metric] !== undefined);
      if (!key || sent.length === 0 || !isPlausible(providerTimeMs, receivedAtMs)) return false;
      const tradingDay = sample.tradingDay?.trim();
      const session = tradingDay ? `trading:${tradingDay}` : dayCode(providerTimeMs);
      const last = states.get(key);
      if (last && (providerTimeMs < last.providerTimeMs || isKnown(last, sample, session, sent)))
        return false;
      const fields = { ...(last ? continued(last, sample, session) : allFields(NEVER_SENT)) };
      for (const metric of sent) fields[metric] = withValue(fields[metric], metric, sample);
      states.set(key, { providerTimeMs, receivedAtMs, session, fields });
      return true;
    },
    reset: (): void => states.clear(),
    getSnapshot(nowMs: number): OptionChainActivitySnapshot {
      const all = [...states.values()];
      if (all.length === 0) return { rows: new Map() };
      const snapshot = {
        providerTimeMs: Math.max(...all.map((state) => state.providerTimeMs)),
        receivedAtMs: Math.max(...all.map((state) => state.receivedAtMs)),
        rows: new Map([...states].map(([key, state]) => [key, rowOf(key, state, tickSize)])),
      };
      return selectOptionChainActivity(snapshot, nowMs);
    },
  };
}

const NEVER_SENT: OptionChainActivityField = { points: [], marker: 'missing' };

function isKnown(
  last: OptionState,
  sample: OptionChainActivitySample,
  session: string,
  sent: readonly ActivityMetric[],
): boolean {
  if (sample.providerTimeMs !== last.providerTimeMs || session !== last.session) return false;
  return sent.every((metric) => {
    const { points, marker } = last.fields[metric];
    const newest = points.at(-1);
    return isValid(metric, sample[metric])
      ? newest?.time === sample.providerTimeMs && newest.value === sample[metric]
      : marker === 'missing' && !newest;
  });
}

/** The history that a sample goes on with; an empty one where it can't go on. */
function continued(
  last: OptionState,
  sample: OptionChainActivitySample,
  session: string,
): OptionState['fields'] {
  const restart = (marker: 'reset' | 'gap', reason: string) => allFields({ points: [], marker, reason });
  const { volume, receivedAtMs, providerTimeMs } = sample;
  const lastVolume = last.fields.volume.points.at(-1)?.value ?? 0;
  if (session !== last.session) return restart('reset', '交易日或提供方日期变化，重新积累');
  if (isValid('volume', volume) && volume < lastVolume) {
    return restart('reset', '累计成交量回退，重新建立基线');
  }
  if (receivedAtMs < last.receivedAtMs) return restart('reset', '接收时钟回退，重新积累');
  if (providerTimeMs - last.providerTimeMs > MOST_GAP_MS || receivedAtMs - last.receivedAtMs > MOST_GAP_MS) {
    return restart('gap', '提供方或接收间隔断档，重新积累');
  }
  return last.fields;
}

function withValue(
  field: OptionChainActivityField,
  metric: ActivityMetric,
  { providerTimeMs: time, receivedAtMs: received, ...sample }: OptionChainActivitySample,
): OptionChainActivityField {
  const value = sample[metric];
  if (!isValid(metric, value)) {
    return { points: [], marker: 'missing', reason: '源字段缺失或无效，未沿用旧值' };
  }
  const newest = field.points.at(-1);
  const hasGap = newest && (time - newest.time > MOST_GAP_MS || received - newest.received > MOST_GAP_MS);
  return withPoint(hasGap ? { points: [], marker: 'gap', reason: '该字段采样断档，重新积累' } : field, {
    time,
    received,
    value,
  });
}

function rowOf(
  key: string,
  { fields, providerTimeMs, receivedAtMs }: OptionState,
  tickSize: number | undefined,
): OptionChainActivityRow {
  const windowsOf = (metric: ActivityMetric): Windows => ({
    s5: windowFor(fields[metric], 5, metric, tickSize),
    s30: windowFor(fields[metric], 30, metric, tickSize),
  });
  return {
    key,
    providerTimeMs,
    receivedAtMs,
    volume: windowsOf('volume'),
    bid: windowsOf('bid'),
    ask: windowsOf('ask'),
    last: windowsOf('last'),
  };
}

/** What a snapshot still says at a later moment. */
export function selectOptionChainActivity(
  snapshot: OptionChainActivitySnapshot,
  nowMs: number,
): OptionChainActivitySnapshot {
  const age = ({ s5, s30 }: Windows): Windows => ({ s5: aged(s5, nowMs), s30: aged(s30, nowMs) });
  const rows = [...snapshot.rows].map(([key, row]): [string, OptionChainActivityRow] => [
    key,
    { ...row, volume: age(row.volume), bid: age(row.bid), ask: age(row.ask), last: age(row.last) },
  ]);
  return { ...snapshot, rows: new Map(rows) };
}

/** A speed that nobody has confirmed for a while is none. */
function aged(window: OptionChainActivityWindow, nowMs: number): OptionChainActivityWindow {
  const { endTimeMs, receivedAtMs } = window;
  if (endTimeMs === undefined || receivedAtMs === undefined) return window;
  const age = Math.max(0, nowMs - endTimeMs, nowMs - receivedAtMs);
  const sourceAgeSec = age / SECOND_MS;
  if (age <= STALE_AFTER_MS) return { ...window, sourceAgeSec };
  const { value: _speed, change: _change, ...rest } = window;
  return { ...rest, sourceAgeSec, status: 'stale', reason: '提供方样本已过旧，等待新行情重新积累' };
}
