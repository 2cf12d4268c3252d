import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';

const LOOK =
  'group/kline-pane bg-card transition-[filter,opacity] duration-500 ease-in-out motion-reduce:transition-none'.split(
    ' ',
  );
// Darker on a dark ground; on a light one that would be a grey area in place of the chart.
const DIMMED = ['grayscale', 'dark:brightness-65', 'not-dark:opacity-50'];

/** While the pointer is over an indicator's pane, all others step back. Returns the end. */
export function bindIndicatorHighlight(chart: ChartImp): () => void {
  const ids = new Set<string>([
    PaneIdConstants.CANDLE,
    PaneIdConstants.X_AXIS,
    ...chart.getIndicators().map(({ paneId }) => paneId),
  ]);
  const panes = [...ids].flatMap((id) => {
    const element = chart.getDom(id);
    return element ? [{ id, element }] : [];
  });
  const highlight = (chosen: HTMLElement | null) => {
    for (const { element } of panes) {
      // Shows the pane's toolbar, also where the browser knows of no pointer that hovers.
      element.toggleAttribute('data-pointed', element === chosen);
      for (const name of DIMMED) element.classList.toggle(name, chosen !== null && element !== chosen);
    }
  };
  const clear = () => highlight(null);
  const releases = panes.map(({ id, element }) => {
    element.classList.add(...LOOK);
    const enter = () => highlight(element);
    const isIndicatorPane = id !== PaneIdConstants.CANDLE && id !== PaneIdConstants.X_AXIS;
    if (isIndicatorPane) {
      element.addEventListener('pointerenter', enter);
      element.addEventListener('pointerleave', clear);
    }
    return () => {
      element.removeEventListener('pointerenter', enter);
      element.removeEventListener('pointerleave', clear);
      element.classList.remove(...LOOK);
    };
  });
  return () => {
    clear();
    for (const release of releases) release();
  };
}
