import { startTransition, useEffect, useState } from 'react';

/**
 * How many rows to draw: a portion at first, with every frame one more until all are there, and from then on
 * any number. A window that laid out a whole new table at once would answer no key and no click meanwhile.
 */
export function useFirstRows(count: number, portion = Number.POSITIVE_INFINITY): number {
  const [limit, setLimit] = useState(portion === Number.POSITIVE_INFINITY ? portion : 0);
  useEffect(() => {
    if (limit === Number.POSITIVE_INFINITY || count === 0) return;
    const frame = requestAnimationFrame(() =>
      startTransition(() => setLimit(limit < count ? limit + portion : Number.POSITIVE_INFINITY)),
    );
    return () => cancelAnimationFrame(frame);
  }, [limit, count, portion]);
  return limit;
}
