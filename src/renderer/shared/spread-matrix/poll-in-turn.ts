import { SECOND_MS } from '@/shared-core/clock';

export const SPREAD_POLL_SECONDS = 30;
const TIMEOUT_MS = 90 * SECOND_MS;
const SHORTEST_PAUSE_MS = SECOND_MS;

export interface PollEvents<Data> {
  load: (signal: AbortSignal) => Promise<Data>;
  onStart: () => void;
  onData: (data: Data) => void;
  onError: (message: string) => void;
}

/**
 * Loads at once and then every 30 seconds, one request after the other. Returns what ends it; whatever was under way
 * then is aborted and reports nothing.
 */
export function pollInTurn<Data>({ load, onStart, onData, onError }: PollEvents<Data>): () => void {
  let isStopped = false;
  let request: AbortController | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const cycle = async () => {
    const started = performance.now();
    const controller = new AbortController();
    request = controller;
    let isTimedOut = false;
    const deadline = setTimeout(() => {
      isTimedOut = true;
      controller.abort();
    }, TIMEOUT_MS);
    onStart();
    try {
      const data = await load(controller.signal);
      if (!isStopped) onData(data);
    } catch (error) {
      if (!isStopped)
        onError(isTimedOut ? '请求超时' : error instanceof Error ? error.message : String(error));
    }
    clearTimeout(deadline);
    if (isStopped) return;
    const pause = SPREAD_POLL_SECONDS * SECOND_MS - (performance.now() - started);
    timer = setTimeout(cycle, Math.max(SHORTEST_PAUSE_MS, pause));
  };

  void cycle();
  return () => {
    isStopped = true;
    clearTimeout(timer);
    request?.abort();
  };
}
