import { SECOND_MS } from '@/shared-core/clock';
import type { DeskService } from './desk-service';
import { SimulatedClock } from './simulated-clock';
import { SimulatedTerminal } from './simulated-terminal';

/** Lets time pass until nobody has anything left to send; fails when that takes too long. */
export async function untilSilent(
  service: DeskService,
  clock: SimulatedClock,
  limitMs = 5 * SECOND_MS,
): Promise<void> {
  const start = clock.now;
  for (;;) {
    await service.idle();
    if (clock.isQuiet) return;
    if (clock.now - start >= limitMs) throw new Error(`Still sending after ${limitMs} ms`);
    clock.advance(100);
  }
}

/** Terminals of one user who begins with a blank tab. */
export async function openTerminals(service: DeskService, devices: readonly string[]) {
  await service.clear();
  const clock = new SimulatedClock();
  const terminals: SimulatedTerminal[] = [];
  for (const device of devices) {
    terminals.push(new SimulatedTerminal(service, clock, device));
    await untilSilent(service, clock);
  }
  return { clock, terminals };
}
