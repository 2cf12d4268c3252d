import { useEffect, useState } from 'react';

/** Counts whole seconds down, for a button that may be pressed again only after a while. */
export function useCountdown(initialSeconds = 60) {
  const [countdown, setCountdown] = useState(0);

  useEffect(() => {
    if (countdown <= 0) return;
    const timer = setTimeout(() => setCountdown(countdown - 1), 1000);
    return () => clearTimeout(timer);
  }, [countdown]);

  return {
    countdown,
    startCountdown: () => setCountdown(initialSeconds),
    isRunning: countdown > 0,
  };
}
