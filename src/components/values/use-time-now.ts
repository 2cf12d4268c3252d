import { useEffect, useState } from 'react';

const STEP_MS = 5_000;

/** The time, as exactly as the age of a price needs it. */
export function useTimeNow(): number {
  const [now, setNow] = useState(() => Date.now());
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), STEP_MS);
    return () => clearInterval(timer);
  }, []);
  return now;
}
