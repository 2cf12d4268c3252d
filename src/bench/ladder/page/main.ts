import '@/ui/theme.css';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { openLadderSurface } from '@/renderer/order-tickets/ladder/ladder-surface';

const terms = { tick: 1, productClass: '1' };
const ladder = openLadderSurface(
  document.querySelector<HTMLCanvasElement>('#ladder')!,
  document.querySelector<HTMLElement>('#box')!,
  terms,
  () => {},
);

/** Another last price, and another volume at each of the ten levels. */
function marketAt(round: number): Partial<MarketTick> & { instrumentId: string } {
  const last = 3500 + (round % 5);
  const levels = [1, 2, 3, 4, 5].flatMap((level) => [
    [`bidPrice${level}`, last - level],
    [`bidVolume${level}`, 100 + ((round * 37 * level) % 900)],
    [`askPrice${level}`, last + level],
    [`askVolume${level}`, 100 + ((round * 53 * level) % 900)],
  ]);
  return { instrumentId: 'rb2610', lastPrice: last, volume: round + 1, ...Object.fromEntries(levels) };
}

/** Milliseconds that callbacks have taken in the frame that is being made. */
let spent = 0;
const request = window.requestAnimationFrame.bind(window);
window.requestAnimationFrame = (callback) =>
  request((time) => {
    const start = performance.now();
    callback(time);
    spent += performance.now() - start;
  });

const bench = {
  /** How long the drawing of each frame takes, the pointer being over the ladder. */
  async draw(frames: number): Promise<number[]> {
    const canvas = document.querySelector('#ladder')!;
    canvas.dispatchEvent(new PointerEvent('pointermove', { clientX: 60, clientY: 600 }));
    const taken: number[] = [];
    for (let round = 0; round < frames; round++) {
      spent = 0;
      ladder.setMarket(marketAt(round));
      await new Promise((resolve) => request(() => setTimeout(resolve)));
      taken.push(spent);
    }
    return taken;
  },
};
export type LadderBench = typeof bench;
Object.assign(window, { bench });
