import { replaceEqualDeep } from '@tanstack/react-query';
import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';
import { useLatest } from '@/ui/use-latest';
import { pollInTurn } from './poll-in-turn';

interface PollState<Data> {
  key: string;
  data?: Data;
  error: string;
  /** ISO 8601 */
  lastSuccessAt?: string;
  fetching: boolean;
}

export interface SpreadPollResult<Data> {
  data: Data | undefined;
  /** Why the last reading failed; empty when it did not. Older data stay meanwhile. */
  error: string;
  /** Nothing is there yet. Also true for a poll that is switched off. */
  loading: boolean;
  lastSuccessAt: string | undefined;
  /** Reads anew at once. */
  retry: () => void;
}

function subscribeToVisibility(listener: () => void): () => void {
  document.addEventListener('visibilitychange', listener);
  return () => document.removeEventListener('visibilitychange', listener);
}
const isDocumentHidden = () => document.hidden;

/**
 * Reads every 30 seconds while the window can be seen. The key names what is read, with everything it depends on.
 * Records that have not changed stay the same objects, so that whoever shows them need not draw them anew.
 */
export function useSpreadPolling<Data>(
  key: string | null | undefined,
  loader: (signal: AbortSignal) => Promise<Data>,
  enabled = true,
  /** All keys stand for one list with different options: its last answer stays until the next one has come. */
  isOneList = false,
): SpreadPollResult<Data> {
  const [state, setState] = useState<PollState<Data>>();
  const [attempt, setAttempt] = useState(0);
  const isHidden = useSyncExternalStore(subscribeToVisibility, isDocumentHidden);
  const latestLoader = useLatest(loader);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt starts anew
  useEffect(() => {
    if (!key || isHidden || !enabled) return;
    const change = (next: (own: PollState<Data>) => PollState<Data>) =>
      setState((last) => {
        if (last?.key === key) return next(last);
        return next({ ...(isOneList && last), key, error: '', fetching: true });
      });
    return pollInTurn<Data>({
      load: latestLoader.current,
      onStart: () => change((own) => ({ ...own, fetching: true })),
      onData: (data) =>
        change((own) => ({
          key,
          data: replaceEqualDeep(own.data, data),
          error: '',
          lastSuccessAt: new Date().toISOString(),
          fetching: false,
        })),
      onError: (error) => change((own) => ({ ...own, error, fetching: false })),
    });
  }, [key, isHidden, enabled, attempt, latestLoader, isOneList]);

  const retry = useCallback(() => setAttempt((count) => count + 1), []);
  const own = isOneList || state?.key === key ? state : undefined;
  return {
    data: own?.data,
    error: own?.error ?? '',
    loading: Boolean(key) && own?.data === undefined && (own?.fetching ?? true),
    lastSuccessAt: own?.lastSuccessAt,
    retry,
  };
}
