import { boxIn } from '@/ui/page-scale';

export type PanelOffset = { x: number; y: number };
/** Where a panel stands before it is moved. */
export type PanelPlacement = 'center' | 'top-right';

/** The bar at the top of the window, which no panel may cover. */
export const TARVIK_COMMAND_BAR_ID = 'tarvik-command-bar';

/** How much of a panel stays in view that is too tall for its area. */
const TALL_PANEL_REST = 48;

const limit = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most);

/** The highest place that a panel may take, in the pixels of its parent, which may be drawn at another scale. */
export function resolveMinTop(parent: HTMLElement, margin: number): number {
  const bar = document.getElementById(TARVIK_COMMAND_BAR_ID);
  if (!bar) return margin;
  const { top, height } = boxIn(parent, bar);
  return Math.max(margin, top + height + margin);
}

/** The nearest offset that keeps the panel inside its parent and below the command bar. */
export function clamp(
  offset: PanelOffset,
  panel: HTMLElement,
  parent: HTMLElement,
  placement: PanelPlacement,
  margin: number,
): PanelOffset {
  const minTop = resolveMinTop(parent, margin);
  const width = Math.max(panel.offsetWidth, 1);
  const height = Math.max(panel.offsetHeight, 1);
  const { clientWidth, clientHeight } = parent;

  const maxLeft = Math.max(margin, clientWidth - width - margin);
  const fullMaxTop = clientHeight - height - margin;
  const tallMaxTop = clientHeight - Math.min(height, TALL_PANEL_REST) - margin;
  const maxTop = Math.max(minTop, fullMaxTop >= minTop ? fullMaxTop : tallMaxTop);

  const isCentered = placement === 'center';
  const baseLeft = isCentered ? (clientWidth - width) / 2 : clientWidth - 2 * margin - width;
  const baseTop = isCentered ? (clientHeight - height) / 2 : minTop;
  return {
    x: limit(baseLeft + offset.x, margin, maxLeft) - baseLeft,
    y: limit(baseTop + offset.y, minTop, maxTop) - baseTop,
  };
}

export function toTransform(placement: PanelPlacement, { x, y }: PanelOffset): string {
  return placement === 'center'
    ? `translate(calc(-50% + ${x}px), calc(-50% + ${y}px))`
    : `translate(${x}px, ${y}px)`;
}
