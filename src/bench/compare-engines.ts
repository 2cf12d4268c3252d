import type { Page } from 'playwright-core';
import { type Figure, median } from './measure';
import { readMemory, watchWork } from './page-work';

export type Step = 'wheel' | 'pan' | 'tick';

const STEPS: [Step, string][] = [
  ['wheel', 'a turn of the wheel'],
  ['pan', 'a step to the side'],
  ['tick', 'a live price'],
];
const STEPS_A_ROUND = 10;
const ROUNDS = 5;

/** How a page shows one of its engines at a time. */
interface EnginePage<Engine> {
  show(engine: Engine): Promise<unknown>;
  step(step: Step, times: number): Promise<unknown>;
  remove(): Promise<unknown>;
}

/** What an engine takes for everything from its first picture to its removal, by the name of what is done. */
async function measureOnce<Engine>(page: Page, { show, step, remove }: EnginePage<Engine>, engine: Engine) {
  const workOf = await watchWork(page);
  const empty = await readMemory(page);
  const figures = new Map([['first picture', (await workOf(() => show(engine))).work]]);
  for (const [kind, name] of STEPS)
    figures.set(name, (await workOf(() => step(kind, STEPS_A_ROUND))).work / STEPS_A_ROUND);
  figures.set('memory', (await readMemory(page)) - empty);
  await remove();
  return figures.set('memory after its removal', Math.max(0, (await readMemory(page)) - empty));
}

/** The engines take turns, so that none has the quieter machine. `others` are called by what they are. */
export async function compareEngines<Engine extends string>(
  page: Page,
  view: string,
  own: Engine,
  others: Readonly<Partial<Record<Engine, string>>>,
  enginePage: EnginePage<Engine>,
): Promise<Figure[]> {
  const engines = [own, ...(Object.keys(others) as Engine[])];
  const rounds = new Map(engines.map((engine) => [engine, [] as Map<string, number>[]]));
  // The first one also compiles.
  for (const engine of engines) await measureOnce(page, enginePage, engine);
  for (let round = 0; round < ROUNDS; round++) {
    for (const [engine, figures] of rounds) figures.push(await measureOnce(page, enginePage, engine));
  }
  return [...rounds.get(own)![0]!.keys()].flatMap((what) =>
    engines.map((engine) => ({
      name: engine === own ? `${view}, ${what}` : `  ${others[engine]}`,
      value: median(rounds.get(engine)!.map((figures) => figures.get(what)!)),
      unit: what.startsWith('memory') ? 'MB' : 'ms',
    })),
  );
}
