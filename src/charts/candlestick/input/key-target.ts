const CHART_ATTRIBUTE = 'data-takes-chart-keys';

/** From then on keys may be meant for this chart. */
export const offerKeys = (root: HTMLElement): void => root.setAttribute(CHART_ATTRIBUTE, '');

/** Of all charts in a window the focused one takes a key, else the one under the pointer. */
export function isKeyTarget(root: HTMLElement): boolean {
  const focused = document.activeElement?.closest(`[${CHART_ATTRIBUTE}]`);
  return focused ? focused === root : root.matches(':hover');
}
