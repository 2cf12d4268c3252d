import type { Step } from '../../compare-engines';
import { nextFrame } from '../../frames';
import { wander } from './bars';
import type { BenchedChart } from './benched-chart';
import { type ChartDesk, chartDesk } from './desk';
import { otherChart } from './other-chart';
import { ownChart } from './own-chart';

export type Engine = 'own' | 'other';

const ENGINES = { own: ownChart, other: otherChart };
const bars = wander(100_000);
const place = document.body.appendChild(document.createElement('div'));
place.id = 'place';
place.style.cssText = 'position: absolute; left: 0; top: 0; width: 800px; height: 600px';
let chart: BenchedChart | undefined;
let desk: ChartDesk | undefined;

const drawn = async () => {
  await nextFrame();
  await nextFrame();
};

const bench = {
  async show(engine: Engine, visible: number) {
    chart = ENGINES[engine](place, bars, visible);
    await drawn();
  },
  async step(step: Step, times: number) {
    for (let round = 0; round < times; round++) {
      chart?.[step](round);
      await nextFrame();
    }
    await drawn();
  },
  async showDesk(visible: number) {
    desk = chartDesk(bars.slice(-visible));
    await drawn();
  },
  /** How long the page computes for each tick, from the first price to the last picture. */
  async tickDesk(times: number) {
    for (let round = 0; round < times; round++) {
      desk?.tick(round);
      await nextFrame();
    }
    await drawn();
  },
  removeDesk() {
    desk?.remove();
  },
  async remove() {
    chart?.remove();
    chart = undefined;
    await drawn();
  },
};
export type ChartBench = typeof bench;

Object.assign(window, { bench });
