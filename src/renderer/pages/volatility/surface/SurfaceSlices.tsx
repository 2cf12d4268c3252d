/*
 * Cuts the surface through the hovered point in both directions and shows the two curves in panels
 * at the upper left and right. Both slices come from one call, together with a common range of
 * volatility, so the same height means the same volatility in either panel.
 */
import { formatNumber } from '@/shared-core/format/numbers';
import type { SurfaceHoverInfo } from './model/hover-info';
import type { SurfaceModel } from './model/surface-model';
import { buildSmoothSurfaceSliceData } from './model/surface-slices';
import { SlicePanel } from './SlicePanel';

interface Props {
  model: SurfaceModel;
  hovered: SurfaceHoverInfo;
  strikeDecimals: number;
}

/** In a low view they would cover the surface. */
const PANEL = 'absolute top-2 w-[min(42%,240px)] [@container_(max-height:22rem)]:hidden';

/** The smile of the hovered day and the term structure of the hovered strike. */
export function SurfaceSlices({ model: { dataset, smoothGrid }, hovered, strikeDecimals }: Props) {
  // Without the smooth grid there is nothing to cut, so hovering brings up no panels.
  if (!smoothGrid) return null;
  const { smileSlice, termSlice, volMin, volMax } = buildSmoothSurfaceSliceData(dataset, smoothGrid, hovered);
  // The ends of the horizontal axes come from the whole dataset and not from the slice, so they
  // stay in place while the pointer moves.
  const { minStrike, maxStrike, minDays, maxDays } = dataset.domain;
  const { strike, daysToExpiry, vol } = hovered;
  const strikeText = (value: number) => formatNumber(value, strikeDecimals);
  const daysText = (value: number) => `${formatNumber(value, 0)}天`;
  // Both curves are cut at the same point, so its volatility is the highlighted height in each.
  const shared = { yMin: volMin, yMax: volMax, highlightY: vol, lineColor: 'var(--zent-iv)' };
  return (
    <>
      <SlicePanel
        {...shared}
        title={`波动率微笑（固定期限 = ${daysText(daysToExpiry)}）`}
        points={smileSlice}
        xMin={minStrike}
        xMax={maxStrike}
        highlightX={strike}
        xFormatter={strikeText}
        panelClassName={`${PANEL} left-2`}
      />
      <SlicePanel
        {...shared}
        title={`期限结构（行权价 = ${strikeText(strike)}）`}
        points={termSlice}
        xMin={minDays}
        xMax={maxDays}
        highlightX={daysToExpiry}
        xFormatter={daysText}
        panelClassName={`${PANEL} right-2`}
      />
    </>
  );
}
