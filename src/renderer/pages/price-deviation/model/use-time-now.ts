import { useEffect, useState } from 'react';
import { SECOND_MS } from '@/shared-core/clock';

const STEP_MS = 5 * SECOND_MS;

/** The time, as exactly as the age of a price needs it. */
export function useTimeNow(): number {
  const [now, setNow] = useState(() => Date.now());
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), STEP_MS);
    return () => clearInterval(timer);
  }, []);
  return now;
}
