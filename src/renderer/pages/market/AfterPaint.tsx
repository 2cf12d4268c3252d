import { type ReactNode, startTransition, useEffect, useState } from 'react';

/**
 * Comes once what stands above it has been painted. A page that is built all at once would answer no key and no click
 * meanwhile.
 */
export function AfterPaint({ children }: { children: ReactNode }) {
  const [isDue, setDue] = useState(false);
  useEffect(() => {
    const frame = requestAnimationFrame(() => startTransition(() => setDue(true)));
    return () => cancelAnimationFrame(frame);
  }, []);
  return isDue && children;
}
