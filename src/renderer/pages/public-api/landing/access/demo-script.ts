import { PUBLIC_API_ORIGIN } from '../../access/origin';

export const ACCESS_REST_DEMO_CURL = `curl "${PUBLIC_API_ORIGIN}/public-api/v1/volatility/indicators/IF/202609" \\
  -H "Authorization: Bearer YOUR_API_KEY"`;
/** An empty line parts request and answer. */
export const ACCESS_REST_DEMO_SEP = '\n\n';
const DEMO_ANSWER = `{
  "atmv": 11.59,
  "atmv_1d_pre": 19.13,
  "atmv_percentile": 0,
  "skew": 1.8,
  "skew_percentile": 100,
  "ready_fit": false,
  "rv22": 12.57
}`;
export const ACCESS_REST_DEMO_SCRIPT = ACCESS_REST_DEMO_CURL + ACCESS_REST_DEMO_SEP + DEMO_ANSWER;

const FIRST_LINE_MS = 400;
const LINE_MS = 160;
const PAUSE_MS = 520;
const HOLD_MS = 5_000;
const CLEARED_MS = 500;

const REQUEST_LINES = ACCESS_REST_DEMO_CURL.split('\n').length;
const LINES = ACCESS_REST_DEMO_SCRIPT.split('\n');

/** How long the script stands at each number of lines before the next one comes; after the last it begins anew. */
export function delayAfter(lines: number, isFirstRound: boolean): number {
  if (lines === 0) return isFirstRound ? FIRST_LINE_MS : CLEARED_MS;
  if (lines === LINES.length) return LINE_MS + HOLD_MS;
  return lines === REQUEST_LINES || !LINES[lines - 1] ? PAUSE_MS : LINE_MS;
}

export const demoTextOf = (lines: number): string => LINES.slice(0, lines).join('\n');

export const DEMO_LINES = LINES.length;
