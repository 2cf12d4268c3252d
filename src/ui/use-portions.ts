import { startTransition, useEffect, useState } from 'react';

/**
 * How many of a list's items to draw: none in the first picture, one more portion in each of the next until all are
 * there, and from then on any number. A window that laid out a page full of them at once would answer no key and no
 * click meanwhile.
 */
export function usePortions(count: number, portion = Number.POSITIVE_INFINITY): number {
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
