import { AnimatePresence, motion } from 'motion/react';
import type { ReactNode } from 'react';

const PLACES = {
  enter: (direction: number) => ({ x: `${direction * 12}%`, opacity: 0 }),
  center: { x: 0, opacity: 1 },
  exit: (direction: number) => ({ x: `${direction * -12}%`, opacity: 0 }),
};

interface Props {
  /** Another key lets the content slide over; without one it changes in place. */
  contentKey: string | number | undefined;
  direction: 1 | -1;
  children: ReactNode;
}

/** Hands one page of a card over to the next. */
export const Slide = ({ contentKey, direction, children }: Props) =>
  contentKey === undefined ? (
    <div>{children}</div>
  ) : (
    <div className="relative">
      <AnimatePresence mode="popLayout" initial={false} custom={direction}>
        <motion.div
          key={contentKey}
          custom={direction}
          variants={PLACES}
          initial="enter"
          animate="center"
          exit="exit"
          transition={{ duration: 0.18, ease: 'easeOut' }}
        >
          {children}
        </motion.div>
      </AnimatePresence>
    </div>
  );
