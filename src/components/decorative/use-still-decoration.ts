import { useEffect, useState } from 'react';
import { isSoftwareRenderer, releaseContext } from './software-renderer';
import { usePrefersReducedMotion } from './use-prefers-reduced-motion';

/** A page that draws all the time is never idle. */
const LONGEST_WAIT_MS = 2000;

/** Known from the first question on. */
let hasGraphicsCard: boolean | undefined;

function findGraphicsCard(): boolean {
  const gl = document.createElement('canvas').getContext('webgl2', { failIfMajorPerformanceCaveat: true });
  if (!gl) return false;
  const isHardware = !isSoftwareRenderer(gl);
  releaseContext(gl);
  return isHardware;
}

/**
 * Whether what moves for its looks alone has to stand still: for users who want no motion, and where the processor
 * would draw every frame of it, which takes a third of a core.
 */
export function useStillDecoration(): boolean {
  const isReduced = usePrefersReducedMotion();
  const [canMove, setCanMove] = useState(hasGraphicsCard ?? false);
  useEffect(() => {
    if (isReduced || canMove || hasGraphicsCard === false) return;
    // The answer takes some milliseconds, and no page has to wait for it.
    const request = requestIdleCallback(
      () => {
        hasGraphicsCard ??= findGraphicsCard();
        setCanMove(hasGraphicsCard);
      },
      { timeout: LONGEST_WAIT_MS },
    );
    return () => cancelIdleCallback(request);
  }, [isReduced, canMove]);
  return isReduced || !canMove;
}
