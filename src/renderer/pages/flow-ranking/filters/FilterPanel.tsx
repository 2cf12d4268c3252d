import { motion, useReducedMotion } from 'motion/react';
import type { ReactNode } from 'react';

const ADVANCED_FILTER_WIDTH = 320;

const POSITIONS = {
  open: { width: ADVANCED_FILTER_WIDTH, opacity: 1, x: 0, visibility: 'visible' as const },
  closed: { width: 0, opacity: 0, x: 12, transitionEnd: { visibility: 'hidden' as const } },
};

/** Slides in beside the table. What it holds keeps its state while it is closed. */
export function FilterPanel({ open, children }: { open: boolean; children: ReactNode }) {
  const calm = useReducedMotion();
  return (
    <motion.aside
      aria-label="高级筛选"
      inert={!open}
      initial={false}
      animate={open ? 'open' : 'closed'}
      variants={POSITIONS}
      transition={{ duration: calm ? 0.08 : 0.22, ease: [0.22, 1, 0.36, 1] }}
      className="shrink-0 overflow-hidden"
    >
      <div className="h-full pl-2.5" style={{ width: ADVANCED_FILTER_WIDTH }}>
        {children}
      </div>
    </motion.aside>
  );
}
