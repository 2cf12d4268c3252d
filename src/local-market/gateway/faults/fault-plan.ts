import type { PlannedFault } from './fault';

type Kind = PlannedFault['kind'];

/** The faults that are still to happen. */
export class FaultPlan {
  #faults: readonly PlannedFault[] = [];

  add(fault: PlannedFault): void {
    this.#faults = [...this.#faults, fault];
  }

  /** The next fault of one of these kinds, which has then happened once more. */
  take<K extends Kind>(kinds: K | readonly K[], on?: string): Extract<PlannedFault, { kind: K }> | undefined {
    const wanted: readonly Kind[] = [kinds].flat();
    const fault = this.#faults.find(
      (planned) => wanted.includes(planned.kind) && (!('on' in planned) || planned.on === on),
    );
    if (!fault) return undefined;
    const left = fault.times - 1;
    this.#faults = this.#faults.flatMap((planned) =>
      planned !== fault ? planned : left > 0 ? { ...fault, times: left } : [],
    );
    return fault as Extract<PlannedFault, { kind: K }>;
  }
}
