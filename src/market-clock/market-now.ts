import { readClock, watchClock } from './clock-file';
import { clockFileOf, type Environment } from './setting';

/** For the programs that make the prices: the present moment, or the one at which the market is held. */
export function followMarket(env: Environment): () => number {
  const file = clockFileOf(env);
  let heldAt = file && readClock(file)?.heldAt;
  if (file) {
    watchClock(file, (clock) => {
      heldAt = clock.heldAt;
    });
  }
  return () => heldAt || Date.now();
}
