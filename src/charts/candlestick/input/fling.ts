import { Animation } from '../utils/animation';

const FLING_DECAY = 0.975;
const FLING_FRAME_DURATION = 1000 / 60;
const FLING_MIN_FRAME_DISTANCE = 1;
const FLICK_MS = 200;
const SPEED_FACTOR = 20;

/** How far the first frame goes and how long it takes to come to rest; none for a slow or a long touch. */
function flingOf(distance: number, elapsed: number): { first: number; duration: number } | null {
  const first = (distance / Math.max(1, elapsed)) * SPEED_FACTOR;
  if (elapsed >= FLICK_MS || Math.abs(first) <= FLING_MIN_FRAME_DISTANCE) return null;
  const frames = Math.log(FLING_MIN_FRAME_DISTANCE / Math.abs(first)) / Math.log(FLING_DECAY);
  return { first, duration: frames * FLING_FRAME_DURATION };
}

/** Lets the bars run on after a flick, until somebody else moves them. */
export function createFling(store: { startScroll(): void; scroll(distance: number): void }) {
  let animation: Animation | null = null;
  return {
    start(distance: number, elapsed: number): void {
      const fling = flingOf(distance, elapsed);
      if (!fling) return;
      store.startScroll();
      animation = new Animation({ duration: fling.duration }).doFrame((time) => {
        const frames = time / FLING_FRAME_DURATION;
        store.scroll((fling.first * (1 - FLING_DECAY ** frames)) / (1 - FLING_DECAY));
      });
      animation.start();
    },
    stop(): void {
      animation?.cancel();
      animation = null;
    },
  };
}

export type Fling = ReturnType<typeof createFling>;
