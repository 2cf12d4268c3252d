import '@/ui/theme.css';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { openLadderSurface } from '@/renderer/pages/ladder/ladder-surface';
import { timeCallbacks } from '../../callback-time';

const box = document.getElementById('root')!;
box.style.cssText = 'position: relative; width: 320px; height: 840px';
const canvas = box.appendChild(document.createElement('canvas'));
canvas.style.cssText = 'position: absolute; top: 0; left: 0';
const ladder = openLadderSurface(canvas, box, { tick: 1, productClass: '1' }, () => {});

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

const bench = {
  /** How long the drawing of each frame takes, the pointer being over the ladder. */
  draw(frames: number): Promise<number[]> {
    canvas.dispatchEvent(new PointerEvent('pointermove', { clientX: 60, clientY: 600 }));
    return timeCallbacks(frames, (round) => ladder.setMarket(marketAt(round)));
  },
};
export type LadderBench = typeof bench;
Object.assign(window, { bench });
