import { Listeners } from '@/shared-core/listeners';

const listeners = new Listeners<void>();
let timer: ReturnType<typeof setInterval> | undefined;

/** One clock for all that grows old on the screen. */
export function everySecond(listener: () => void): () => void {
  const end = listeners.add(listener);
  timer ??= setInterval(() => listeners.notify(), 1000);
  return () => {
    end();
    if (listeners.size > 0) return;
    clearInterval(timer);
    timer = undefined;
  };
}
