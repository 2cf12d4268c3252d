import type { Viewport } from './viewport';

/** How far the bars may be scrolled: by what was said last, bars that stay in view or empty spaces. */
export function createScrollLimits({ view, viewChanged }: { view: Viewport; viewChanged: () => void }) {
  const limitBars = (side: 'left' | 'right') => (count: number) => {
    view.limitedBy = 'bar_count';
    view.minVisibleBarCount[side] = count;
    viewChanged();
  };
  const limitDistance = (side: 'left' | 'right') => (distance: number) => {
    view.limitedBy = 'distance';
    view.maxOffsetDistance[side] = distance;
    viewChanged();
  };
  return {
    setLeftMinVisibleBarCount: limitBars('left'),
    setRightMinVisibleBarCount: limitBars('right'),
    setMaxOffsetLeftDistance: limitDistance('left'),
    setMaxOffsetRightDistance: limitDistance('right'),
  };
}
