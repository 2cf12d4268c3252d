import type { ChartImp } from '@/charts/candlestick/chart';
import { frameClock } from '@/charts/surface/shared-frame-clock';

/**
 * Calls back when prices may have another place on the screen, in the frame that shows it: before the layout is done
 * the chart still gives the old places. `soon` asks for the same after a change that lies outside the chart.
 */
export function followLayout(chart: ChartImp, refresh: () => void): { soon: () => void; stop: () => void } {
  let frame: number | null = null;
  const cancel = () => {
    if (frame !== null) frameClock.cancel(frame);
    frame = null;
  };
  const run = () => {
    cancel();
    refresh();
  };
  chart.subscribeAction('onLayout', run);
  return {
    soon() {
      frame ??= frameClock.request(run);
    },
    stop() {
      cancel();
      chart.unsubscribeAction('onLayout', run);
    },
  };
}
