import { DateTime } from 'luxon';
import { SHANGHAI_TIME_ZONE } from '@/shared-core/clock';

/** Holds the engine's clock at one moment from its construction until it is disposed; contexts nest. */
export class ClockContext {
  static readonly stack: ClockContext[] = [];

  readonly contextDateTimeNow: DateTime;

  constructor(now: DateTime | string) {
    this.contextDateTimeNow =
      typeof now === 'string' ? DateTime.fromISO(now, { zone: SHANGHAI_TIME_ZONE }) : now;
    ClockContext.stack.push(this);
  }

  static get current(): ClockContext | undefined {
    return ClockContext.stack.at(-1);
  }

  dispose(): void {
    ClockContext.stack.pop();
  }
}

/** The engine's one source of "now": the running clock, or the moment that a `ClockContext` holds. */
export const EngineClock = {
  get now(): DateTime {
    return ClockContext.current?.contextDateTimeNow ?? DateTime.now().setZone(SHANGHAI_TIME_ZONE);
  },

  get nowMs(): number {
    return ClockContext.current?.contextDateTimeNow.toMillis() ?? Date.now();
  },
};
