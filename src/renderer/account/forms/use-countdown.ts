import { useCallback, useEffect, useState } from 'react';

/** Whole seconds until something may be asked for again; 0 when it may. */
export function useCountdown(start = 60) {
  const [countdown, setCountdown] = useState(0);
  const isRunning = countdown > 0;

  useEffect(() => {
    if (!isRunning) return;
    const timer = setInterval(() => setCountdown((seconds) => Math.max(0, seconds - 1)), 1000);
    return () => clearInterval(timer);
  }, [isRunning]);

  const startCountdown = useCallback(() => setCountdown(start), [start]);
  return { countdown, startCountdown, isRunning };
}
