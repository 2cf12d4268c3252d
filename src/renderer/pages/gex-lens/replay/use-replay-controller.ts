import { useQuery } from '@tanstack/react-query';
import { useCallback, useState } from 'react';
import { ApiError } from '@/http/client/api-error';
import type { GexReplayFrame } from '@/http/gamma/gamma-contract';
import { gexQueries } from '@/http/gamma/gamma-queries';
import { MINUTE_MS } from '@/shared-core/clock';
import { clamp } from '@/shared-core/format/numbers';
import { frameIndexOfEvent, frameTradingMin, nearestFrameIndex } from '../records/replay-frame';
import { tsTradingMin } from '../records/trading-minute';
import type { GexSymbol } from '../structure/gex-symbol';

export interface ReplayController {
  /** The day so far, every few minutes. */
  frames: readonly GexReplayFrame[];
  /** The moment that the page shows; none while it shows the present. */
  frame: GexReplayFrame | null;
  /** Where it stands among the frames; the last one for the present. */
  frameIndex: number;
  goLive: () => void;
  seekToIndex: (index: number) => void;
  /** To what is known right after an event. */
  seekToTs: (ts: string) => void;
  reload: () => Promise<unknown>;
  /** There are none, and none will come by themselves. */
  hasFailed: boolean;
}

const NO_FRAMES: readonly GexReplayFrame[] = [];
const TRANSIENT_RETRY_MS = MINUTE_MS;
const TRANSIENT_REPLAY_REASONS: readonly unknown[] = ['WARMING_UP', 'DEPLOY_PENDING', 'INDEX_OUT_OF_SYNC'];

/** Data that will be there in a while. */
export function isTransientReplayUnavailable(error: unknown): boolean {
  if (!(error instanceof ApiError) || error.code !== 'UNAVAILABLE') return false;
  return TRANSIENT_REPLAY_REASONS.includes((error.result as { reason?: unknown } | undefined)?.reason);
}

/** What the user has moved to. An event that he looks up before the day has come is shown as soon as it has. */
interface Cursor {
  session: string;
  frame?: GexReplayFrame | undefined;
  event?: string;
}

const frameOf = (frames: readonly GexReplayFrame[], event: string) =>
  frames[frameIndexOfEvent(frames, tsTradingMin(event))];

interface Options {
  enabled: boolean;
  symbol: GexSymbol;
  /** YYYY-MM-DD; empty while no trading day is known. */
  date: string;
}

/**
 * Leads the page back to an earlier moment of the trading day. What it shows then stays, also when later frames come:
 * only the user moves it.
 */
export function useGexReplayController({ enabled, symbol, date }: Options): ReplayController {
  const { productOpt, expiry, profile } = symbol;
  const isActive = enabled && date !== '';
  const { data, error, isFetching, refetch } = useQuery({
    ...gexQueries.replay(productOpt, date, { expiry, exchange: profile.exchange }),
    enabled: isActive,
    refetchInterval: ({ state }) => (isTransientReplayUnavailable(state.error) ? TRANSIENT_RETRY_MS : false),
  });
  const frames = (date && data) || NO_FRAMES;

  const session = `${productOpt}:${expiry}:${date}`;
  const [cursor, setCursor] = useState<Cursor | null>(null);
  if (cursor && cursor.session !== session) setCursor(null);
  else if (cursor?.event && frames.length > 0) setCursor({ session, frame: frameOf(frames, cursor.event) });
  const frame = (cursor?.session === session && cursor.frame) || null;

  const load = useCallback(() => {
    if (isActive && !isFetching) void refetch({ cancelRefetch: false });
  }, [isActive, isFetching, refetch]);
  const seekToIndex = useCallback(
    (index: number) => {
      const next = frames[clamp(index, 0, frames.length - 1)];
      if (next) setCursor({ session, frame: next });
      else load();
    },
    [frames, session, load],
  );
  const seekToTs = useCallback(
    (ts: string) => {
      setCursor({ session, event: ts });
      if (frames.length === 0) load();
    },
    [frames, session, load],
  );
  const reload = useCallback(async () => {
    if (isActive) await refetch({ cancelRefetch: false, throwOnError: true });
  }, [isActive, refetch]);
  const goLive = useCallback(() => setCursor(null), []);
  const last = Math.max(0, frames.length - 1);
  const frameIndex = frame ? nearestFrameIndex(frames, frameTradingMin(frame.ts)) : last;
  const hasFailed = frames.length === 0 && error !== null && !isTransientReplayUnavailable(error);
  return { frames, frame, frameIndex, goLive, seekToIndex, seekToTs, reload, hasFailed };
}
