import '@/ui/theme.css';
import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { PricedBar } from '@/charts/canvas/contract';
import { wander } from '../../charts/page/bars';
import type { BenchedChart } from '../../charts/page/benched-chart';
import type { Step } from '../../compare-engines';
import { nextFrame } from '../../frames';
import { candlestickEngine } from './candlestick-engine';
import { canvasEngine } from './canvas-engine';
import { echartsEngine } from './echarts-engine';
import { showGammaPage, tickGammaPage } from './gamma-page';

const ENGINES = { canvas: canvasEngine, candlestick: candlestickEngine, echarts: echartsEngine };
export type EngineName = keyof typeof ENGINES;

const bars: PricedBar[] = wander(100_000).map(({ timestamp, ...prices }, at) => ({
  time: timestamp,
  ...prices,
  volume: 500 + ((at * 7919) % 1000),
}));
const place = document.body.appendChild(document.createElement('div'));
place.id = 'place';
place.style.cssText = 'position:absolute;left:0;top:0;width:1050px;height:600px';

let engine: BenchedChart | undefined;
let gammaPage: CanvasChart | undefined;

const drawn = async () => {
  await nextFrame();
  await nextFrame();
};

const bench = {
  async show(name: EngineName, count: number, visible: number) {
    engine = ENGINES[name](place, bars.slice(-count), visible);
    await drawn();
  },
  async step(step: Step, times: number) {
    for (let round = 0; round < times; round++) {
      engine?.[step](round);
      await nextFrame();
    }
    await drawn();
  },
  async remove() {
    engine?.remove();
    engine = undefined;
    await drawn();
  },
  /** Live ticks of the gamma page; returns what the chart has measured of its own painting. */
  async tickGammaPage(times: number): Promise<number> {
    const week = bars.slice(-2775);
    gammaPage ??= showGammaPage(place, week);
    for (let round = 0; round < times; round++) {
      tickGammaPage(gammaPage, week, round);
      await nextFrame();
    }
    return gammaPage.getMetrics().p95FrameDurationMs;
  },
};
export type CanvasChartBench = typeof bench;

Object.assign(window, { bench });
