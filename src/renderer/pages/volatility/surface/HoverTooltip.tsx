/*
 * Shows the figures of the hovered point in a box near the pointer. The box has to be in the page
 * before it can be measured, so a layout effect reads its size and that of the surrounding
 * element, works out the place and moves it. This happens before the browser paints, so the box is
 * not seen at its former place.
 */
import { useLayoutEffect, useRef } from 'react';
import { formatNumber } from '@/shared-core/format/numbers';
import type { SurfaceHoverInfo } from './model/hover-info';
import { resolveHoverTooltipPosition } from './tooltip-position';

/** Beside the pointer, within the element around it. */
export function HoverTooltip({
  hovered,
  strikeDecimals,
}: {
  hovered: SurfaceHoverInfo;
  strikeDecimals: number;
}) {
  const box = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const tooltip = box.current;
    // The nearest positioned ancestor, from whose corner the box is placed. It is null while the
    // box is not displayed, and then there is nothing to measure.
    const view = tooltip?.offsetParent;
    if (!tooltip || !view) return;
    const { left, top } = resolveHoverTooltipPosition({
      anchorX: hovered.x,
      anchorY: hovered.y,
      tooltipWidth: tooltip.offsetWidth,
      tooltipHeight: tooltip.offsetHeight,
      containerWidth: view.clientWidth,
      containerHeight: view.clientHeight,
    });
    // Written straight to the element, which saves a second render for each move of the pointer.
    tooltip.style.translate = `${Math.round(left)}px ${Math.round(top)}px`;
  }, [hovered]);

  const { vol, strike, daysToExpiry, putOi, callOi } = hovered;
  return (
    <div
      ref={box}
      role="tooltip"
      className="pointer-events-none absolute top-0 left-0 w-max rounded-md border bg-popover px-2 py-1.5 text-popover-foreground shadow-float"
    >
      <p className="font-semibold">隐波: {formatNumber(vol, 2)}%</p>
      <p>行权价: {formatNumber(strike, strikeDecimals)}</p>
      <p>期限: {formatNumber(daysToExpiry, 0)}天</p>
      {putOi !== undefined && <p className="text-down">Put昨持仓: {formatNumber(putOi, 0)}</p>}
      {callOi !== undefined && <p className="text-up">Call昨持仓: {formatNumber(callOi, 0)}</p>}
    </div>
  );
}
