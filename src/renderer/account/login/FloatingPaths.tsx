import { motion, useReducedMotion } from 'motion/react';
import { useState } from 'react';
import { curvesOf } from './curves';

/** One fan of slowly drawn curves. */
export function FloatingPaths({ position }: { position: 1 | -1 }) {
  const still = useReducedMotion();
  const [curves] = useState(() =>
    curvesOf(position).map((curve) => ({ ...curve, cycleSeconds: 20 + Math.random() * 10 })),
  );
  return (
    <svg
      className="pointer-events-none absolute inset-0 size-full -translate-y-2/5 overflow-visible text-primary-ink"
      viewBox="0 0 696 316"
      preserveAspectRatio="xMaxYMid slice"
      fill="none"
    >
      <title>Background Paths</title>
      {curves.map(({ path, width, opacity, cycleSeconds }) => (
        <motion.path
          key={path}
          d={path}
          stroke="currentColor"
          strokeWidth={width}
          strokeOpacity={opacity}
          initial={{ pathLength: still ? 1 : 0.3, opacity: 0.6 }}
          animate={still ? undefined : { pathLength: 1, opacity: [0.3, 0.6, 0.3], pathOffset: [0, 1, 0] }}
          transition={{ duration: cycleSeconds, repeat: Number.POSITIVE_INFINITY, ease: 'linear' }}
        />
      ))}
    </svg>
  );
}
