import { HOUR_MS, instantOf, startOfDay, type TimeInput } from '../clock';
import { formatSeriesTime } from './series-time';
import { DAY_SESSION_HOURS, NIGHT_SESSION_HOURS } from './session-time';

const OPEN_HOURS = [NIGHT_SESSION_HOURS.START, DAY_SESSION_HOURS.START, NIGHT_SESSION_HOURS.START - 24];

/** When the latest day or night session up to that time opened. */
export function getSessionOpenTime(time: TimeInput): string {
  const moment = instantOf(time);
  const opens = OPEN_HOURS.map((hour) => startOfDay(moment) + hour * HOUR_MS);
  return formatSeriesTime(Math.max(...opens.filter((open) => open <= moment)));
}
