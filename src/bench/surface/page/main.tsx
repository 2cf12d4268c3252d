import { createRoot } from 'react-dom/client';
import '@/ui/theme.css';
import { flushSync } from 'react-dom';
import type { SurfaceReply } from '@/http/volatility/volatility-contract';
import VolatilitySurfaceView from '@/renderer/pages/volatility/surface/VolatilitySurfaceView';
import { readVolatilityData } from '@/renderer/shared/market-parts/smile/read-expiry-data';
import { createVolatilityCharts } from '@/renderer/shared/market-parts/smile/smile-charts';
import { drawFrames, timeSteps } from '../../frames';
import { graphicsCalls } from './graphics-calls';

const box = document.getElementById('root')!;
box.style.cssText = 'width: 900px; height: 640px';
const root = createRoot(box);

const show = (reply: SurfaceReply) =>
  flushSync(() =>
    root.render(
      <VolatilitySurfaceView
        simpleCharts={createVolatilityCharts(readVolatilityData(reply), { chartType: 'simple' })}
        currentProductUnd="M"
        strikeDecimals={0}
      />,
    ),
  );

const point = (type: string, x: number, y: number, buttons = 0) =>
  document
    .querySelector('canvas')!
    .dispatchEvent(
      new PointerEvent(type, { clientX: x, clientY: y, buttons, pointerId: 1, pointerType: 'mouse' }),
    );

const bench = {
  show,
  calls: graphicsCalls,
  settle: () => drawFrames(300, () => {}),
  /** New data of the same product, to the picture. */
  refresh: (reply: SurfaceReply, times: number) => timeSteps(times, () => show({ ...reply })),
  hover: (times: number) => timeSteps(times, (round) => point('pointermove', 380 + 8 * (round % 20), 330)),
  leave: () => point('pointerleave', 0, 0),
  remove: () => flushSync(() => root.render(null)),
};
export type SurfaceBench = typeof bench;
Object.assign(window, { bench });
