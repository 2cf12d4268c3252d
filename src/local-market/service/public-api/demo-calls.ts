/*
 * Fills a call log with seven days of made-up calls for one caller, worked out by arithmetic from
 * the day's index and the call's number, so the same view gives the same calls.
 */
import { addDays, startOfDay } from '@/shared-core/clock';
import type { MarketView } from '../market-view';
import type { CallLog } from './call-log';
import { addressOf, exampleOf } from './openapi';
import { OPERATIONS } from './operations';

const CALLS_A_DAY = [46, 83, 61, 112, 74, 95, 38];

/** A week of calls, so that the demo account's console has something to show. */
export function addDemoCalls(log: CallLog, caller: string, view: MarketView): void {
  const operations = Object.values(OPERATIONS).flat();
  for (const [index, count] of CALLS_A_DAY.entries()) {
    // The last entry falls on the view's own day: index 6 gives an offset of 0, index 0 one of -6.
    const day = addDays(startOfDay(view.at), index + 1 - CALLS_A_DAY.length);
    // The current day ends at the view's moment, so its calls are packed closer and none lies in
    // the future.
    const end = Math.min(view.at, addDays(day, 1));
    for (let i = 0; i < count; i++) {
      const operation = operations[(index * 17 + i * 7) % operations.length]!;
      // Calls 22, 45, 68 and so on fail, which makes two of a day's 46.
      const isFailed = i % 23 === 22;
      log.add(caller, {
        time: Math.floor(day + ((i + 0.5) / count) * (end - day)),
        path: addressOf(operation, exampleOf(view, operation)).split('?')[0]!,
        route: operation.id,
        status: isFailed ? 422 : 200,
        latencyMs: 4 + ((i * 13 + index * 5) % 37),
        errorCode: isFailed ? 'invalid_parameter' : null,
        requestId: `req_demo_${index}_${i}`,
      });
    }
  }
}
