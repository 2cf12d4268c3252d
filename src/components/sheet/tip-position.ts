import { useLayoutEffect, useRef, useState } from 'react';

type Size = { w: number; h: number };

const GAP = 20;

/** Where a tip beside a point goes so that it stays inside its host. */
export function clampTipPosition(
  anchorX: number,
  anchorY: number,
  hostW: number,
  hostH: number,
  { w, h }: Size,
) {
  const left = anchorX + w + GAP + 2 > hostW ? anchorX - w - GAP : anchorX + GAP;
  const top = anchorY + h + GAP > hostH ? anchorY - h - GAP : anchorY + GAP;
  return {
    left: Math.max(Math.min(left, hostW - w), 0),
    top: Math.max(Math.min(top, hostH - h), 0),
  };
}

/** The place of a hover tip; `estimate` is its size until it has been drawn once. */
export function useClampedTipPosition(
  anchorX: number,
  anchorY: number,
  hostW: number,
  hostH: number,
  estimate: Size,
) {
  const ref = useRef<HTMLDivElement>(null);
  const [size, setSize] = useState(estimate);

  useLayoutEffect(() => {
    const tip = ref.current;
    if (tip && (tip.offsetWidth !== size.w || tip.offsetHeight !== size.h)) {
      setSize({ w: tip.offsetWidth, h: tip.offsetHeight });
    }
  });

  return { ref, ...clampTipPosition(anchorX, anchorY, hostW, hostH, size) };
}
