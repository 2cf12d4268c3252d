import { useEffect, useState } from 'react';
import { type Moment, minuteOfDay } from '@/shared-core/clock';

const INSTRUMENT_COUNT_RE = /（(\d+)）\s*$/;
const DEFAULT_EXPECTED_INSTRUMENT_COUNT = 16_000;
const INSTRUMENT_QUERY_OVERRUN_LABEL = '仍在查询，请稍候';

const INSTRUMENT_QUERY_PROFILES = {
  regular: { budgetMs: 180_000, label: '预计约 3 分钟' },
  peak: { budgetMs: 300_000, label: '开盘时段较慢，预计约 5 分钟' },
} as const;

type Profile = (typeof INSTRUMENT_QUERY_PROFILES)[keyof typeof INSTRUMENT_QUERY_PROFILES];

/** When everybody logs in, in minutes of the exchanges' day: before and just after each opening. */
const PEAK_WINDOWS_MINUTES = [
  [8 * 60 + 50, 9 * 60 + 45],
  [13 * 60 + 20, 13 * 60 + 45],
  [20 * 60 + 50, 21 * 60 + 20],
] as const;

export function pickInstrumentQueryProfile(now: Moment): Profile {
  const minute = minuteOfDay(now);
  const isPeak = PEAK_WINDOWS_MINUTES.some(([start, end]) => minute >= start && minute < end);
  return INSTRUMENT_QUERY_PROFILES[isPeak ? 'peak' : 'regular'];
}

export const withoutInstrumentCount = (message: string) => message.replace(INSTRUMENT_COUNT_RE, '');

export function buildInstrumentQueryLabels(message: string) {
  const received = Number(INSTRUMENT_COUNT_RE.exec(message)?.[1] ?? 0);
  const expected = Math.max(DEFAULT_EXPECTED_INSTRUMENT_COUNT, received);
  return { statusLabel: withoutInstrumentCount(message), progressLabel: `${received} / ${expected}+` };
}

export interface InstrumentQueryView {
  readonly statusLabel: string;
  readonly progressLabel?: string;
  readonly etaLabel?: string;
}

/** The catalogue takes by far the longest of a login: how far it is, and how long it may take. */
export function useInstrumentQueryEta(message: string, isActive: boolean): InstrumentQueryView {
  const [profile, setProfile] = useState<Profile>();
  const [isOverdue, setIsOverdue] = useState(false);
  // The pace is that of the moment at which the query began.
  if (isActive && !profile) setProfile(pickInstrumentQueryProfile(Date.now()));
  if (!isActive && profile) setProfile(undefined);

  useEffect(() => {
    if (!profile) return;
    const timer = setTimeout(() => setIsOverdue(true), profile.budgetMs);
    return () => {
      clearTimeout(timer);
      setIsOverdue(false);
    };
  }, [profile]);

  if (!isActive || !profile) return { statusLabel: message };
  const etaLabel = isOverdue ? INSTRUMENT_QUERY_OVERRUN_LABEL : profile.label;
  return { ...buildInstrumentQueryLabels(message), etaLabel };
}
