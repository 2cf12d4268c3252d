import { parseTimeRange } from './session-time';
import type { DisplayRange, SessionConfig } from './session-types';

/** Monday to Friday, counted from 1 = Sunday. */
export const WEEKDAYS: readonly number[] = [2, 3, 4, 5, 6];

/** Strings that spell Monday out apart, and the plain string that each is read as. */
export const SPECIAL_CONFIG_MAP: Readonly<Record<string, string>> = {
  '2100F3-0101F2,0900-1016,1030-1131,1330-1501:2|2100F-0101,0900-1016,1030-1131,1330-1501:3456':
    '2100F-0100,0900-1015,1030-1135,1330-1505',
  '2100F3-0231F2,0900-1016,1030-1131,1330-1501:2|2100F-0231,0900-1016,1030-1131,1330-1501:3456':
    '2100F-0230,0900-1015,1030-1130,1330-1500',
  '2100F3-2301F3,0900-1016,1030-1131,1330-1501:2|2100F-2301F,0900-1016,1030-1131,1330-1501:3456':
    '2100F-2300F,0900-1015,1030-1130,1330-1500',
  '2100F3-0231F2,0900-1131,1330-1501:2|2100F-0231,0900-1016,1030-1131,1330-1501:3456':
    '2100F-0230,0900-1130,1330-1500',
};

export function parseSessionConfig(sessionStr: string): SessionConfig {
  const plain = Object.hasOwn(SPECIAL_CONFIG_MAP, sessionStr)
    ? (SPECIAL_CONFIG_MAP[sessionStr] ?? sessionStr)
    : sessionStr;
  return [{ sessions: plain.split(',').map(parseTimeRange), days: WEEKDAYS }];
}

/** Sorts in place. The texts are all of one shape, so their order is the order in time. */
export function sortDisplayRangesByStart(ranges: DisplayRange[]): DisplayRange[] {
  return ranges.length < 2
    ? ranges
    : ranges.sort((a, b) => (a.start < b.start ? -1 : a.start > b.start ? 1 : 0));
}
