import { useMemo, useState } from 'react';
import { clamp } from '@/shared-core/format/numbers';
import { useSteadyHandler } from '@/ui/use-latest';
import { buildStrikeSelectorLayout, getTrackPosition } from './strike-layout';

/** Which part of the strikes is in sight. */
export function useRulerCamera(
  width: number,
  strikes: readonly number[],
  underlyingPrice: number | undefined,
) {
  // Pads and offset belong to the price of the first moment: the ruler must not slide under the pointer.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  const layout = useMemo(
    () => buildStrikeSelectorLayout({ viewportWidth: width, strikes, underlyingPrice }),
    [width, strikes.join()],
  );
  const [scroll, setScroll] = useState({ layout, offset: layout.initialOffset });
  const offset = scroll.layout === layout ? scroll.offset : layout.initialOffset;
  const getPlace = (price: number) => getTrackPosition(layout, price) - offset;
  const moveTo = useSteadyHandler((next: number) =>
    setScroll({ layout, offset: clamp(next, 0, layout.maxOffset) }),
  );
  const centre = useSteadyHandler((price: number) => moveTo(getTrackPosition(layout, price) - width / 2));
  return {
    layout,
    offset,
    isAtStart: offset <= 0,
    isAtEnd: offset >= layout.maxOffset,
    /** From the ruler's left end. */
    getPlace,
    moveTo,
    centre,
    /** Brings a strike into sight. */
    reveal: useSteadyHandler((price: number) => {
      const x = getPlace(price);
      if (x < 0 || x > width) centre(price);
    }),
  };
}
