import { nextFrame } from '../../frames';
import { wander } from './bars';
import type { BenchedChart } from './benched-chart';
import { type ChartDesk, chartDesk } from './desk';
import { otherChart } from './other-chart';
import { ownChart } from './own-chart';

export type Engine = 'own' | 'other';
export type Step = 'wheel' | 'pan' | 'tick';

const ENGINES = { own: ownChart, other: otherChart };
const bars = wander(100_000);
const charts = new Map<Engine, BenchedChart>();
/** The engines stand side by side. */
const places = { own: createPlace('own', 0), other: createPlace('other', 800) };
let desk: ChartDesk | undefined;

function createPlace(id: Engine, left: number): HTMLElement {
  const place = document.body.appendChild(document.createElement('div'));
  place.id = id;
  place.style.cssText = `position: absolute; left: ${left}px; top: 0; width: 800px; height: 600px`;
  return place;
}

const drawn = async () => {
  await nextFrame();
  await nextFrame();
};

const bench = {
  async show(engine: Engine, visible: number) {
    charts.set(engine, ENGINES[engine](places[engine], bars, visible));
    await drawn();
  },
  async step(engine: Engine, step: Step, times: number) {
    for (let round = 0; round < times; round++) {
      charts.get(engine)?.[step](round);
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
  async remove(engine: Engine) {
    charts.get(engine)?.remove();
    charts.delete(engine);
    await drawn();
  },
};
export type ChartBench = typeof bench;

Object.assign(window, { bench });
