const listeners = new Set<() => void>();
let timer: ReturnType<typeof setInterval> | undefined;

/** One clock for all that grows old on the screen. */
export function everySecond(listener: () => void): () => void {
  const registration = () => listener();
  listeners.add(registration);
  timer ??= setInterval(() => {
    for (const call of [...listeners]) call();
  }, 1000);
  return () => {
    listeners.delete(registration);
    if (listeners.size > 0) return;
    clearInterval(timer);
    timer = undefined;
  };
}
