import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { MINUTE_MS } from '@/shared-core/clock';
import { getServerLayoutSignature } from './layout-signature';
import { DeskService } from './testing/desk-service';
import {
  changeAndTakeBack,
  changeTabs,
  editDesk,
  pick,
  type Random,
  randomNumbers,
} from './testing/random-steps';
import type { SimulatedTerminal } from './testing/simulated-terminal';
import { openTerminals, untilSilent } from './testing/terminals';

const SEEDS = Array.from({ length: Number(process.env.DESK_SEEDS ?? 12) }, (_, index) => index + 1);
const STEPS = 60;
/** All refused saves of a run have been repeated by then. */
const OUTAGE_MS = 10 * MINUTE_MS;

let service: DeskService;
beforeAll(async () => {
  service = await DeskService.start();
});
afterAll(() => service.close());

const storedTabs = async () =>
  new Map((await service.layouts()).map((record) => [record.id, getServerLayoutSignature(record)]));

describe('one terminal', () => {
  /** What may go wrong, or end, while somebody works. */
  async function disturb(terminal: SimulatedTerminal, random: Random): Promise<void> {
    const { openTabs, activeTabId } = terminal.main.store.getState();
    const active = openTabs.find(({ id }) => id === activeTabId);
    switch (random(6)) {
      case 0:
        return service.failSaves(activeTabId ?? '', 1 + random(5), { status: 503 });
      case 1:
        return service.failSaves(activeTabId ?? '', 1, { lost: true });
      case 2:
        if (active && openTabs.length - terminal.windows.length > 0) await terminal.detach(active);
        return;
      case 3:
        return terminal.closeDetached();
      case 4:
        // A start takes longer than the last answers.
        await service.idle();
        return terminal.restart(false);
      default:
    }
  }

  async function takeBack(terminal: SimulatedTerminal, random: Random): Promise<void> {
    const window = pick(random, terminal.windows)!;
    const fault = pick(random, [null, { status: 503 }, { lost: true }] as const);
    await service.idle();
    if (fault) service.failSaves(window.store.getState().activeTabId ?? '', 1, fault);
    changeAndTakeBack(window, terminal.clock);
  }

  test.each(SEEDS)('keeps what the user has arranged, whatever happens (%d)', async (seed) => {
    const random = randomNumbers(seed);
    const { clock, terminals } = await openTerminals(service, ['one']);
    const terminal = terminals[0]!;
    for (let step = 0; step < STEPS; step += 1) {
      const action = random(11);
      if (action < 6) editDesk(pick(random, terminal.windows)!, random);
      else if (action === 10) await takeBack(terminal, random);
      else if (action < 7) terminal.underWay.push(changeTabs(terminal, random));
      else if (action < 8) await disturb(terminal, random);
      const left = terminal.visibleTabs();
      clock.advance(random(4) * 300);
      if (random(3) === 0) await service.idle();
      for (const [id, content] of terminal.visibleTabs()) expect(content).toBe(left.get(id) ?? content);
      if (step % 10 === 9) {
        // A tab that is being made or closed must be there, or gone, to be compared.
        await Promise.all(terminal.underWay);
        await service.idle();
        const seen = terminal.visibleTabs();
        await untilSilent(service, clock, OUTAGE_MS);
        const kept = terminal.visibleTabs();
        // A tab on its way back from a window that never showed it may come on top.
        expect(new Map([...kept, ...seen])).toEqual(kept);
        expect(await storedTabs()).toEqual(kept);
      }
    }
  });
});

describe('two terminals of one user', () => {
  test.each(SEEDS)('keep every change that one makes after the other (%d)', async (seed) => {
    const random = randomNumbers(seed);
    const { clock, terminals } = await openTerminals(service, ['one', 'two']);
    for (let step = 0; step < STEPS / 2; step += 1) {
      const terminal = pick(random, terminals)!;
      if (random(4) === 0) await changeTabs(terminal, random);
      else editDesk(terminal.main, random);
      const seen = terminal.visibleTabs();
      await untilSilent(service, clock);
      for (const each of terminals) expect(each.visibleTabs()).toEqual(seen);
      expect(await storedTabs()).toEqual(seen);
    }
  });

  test.each(SEEDS)('agree soon after both have changed the same (%d)', async (seed) => {
    const random = randomNumbers(seed);
    const { clock, terminals } = await openTerminals(service, ['one', 'two']);
    for (let step = 0; step < STEPS; step += 1) {
      const terminal = pick(random, terminals)!;
      if (random(6) === 0) terminal.underWay.push(changeTabs(terminal, random));
      else editDesk(terminal.main, random);
      const fault = pick(random, [null, null, null, { status: 503 }, { lost: true }] as const);
      if (fault) service.failSaves(terminal.main.store.getState().activeTabId ?? '', 1, fault);
      clock.advance(random(4) * 300);
      if (random(3) === 0) await service.idle();
      if (step % 10 < 9) continue;
      await Promise.all(terminals.flatMap(({ underWay }) => underWay));
      await untilSilent(service, clock, OUTAGE_MS);
      const stored = [...(await storedTabs())];
      for (const each of terminals) expect([...each.visibleTabs()]).toEqual(stored);
    }
  });
});
