/*
 * Turns an endpoint's documented parameters into starting values, and the values into an address,
 * a JSON body and a curl command. Parameters are divided by place: those in the body become
 * members of one JSON text, while the others are kept as strings by name. The functions hold no
 * state, and the current time is passed in.
 */
import type { DocParameter } from '@/http/public-api/public-api-contract';
import { DAY_MS, formatTime, TIME_FORMATS } from '@/shared-core/clock';
import type { PublishedEndpoint } from '../model/published-endpoints';
import { publicRestPath } from '../model/rest-paths';

/**
 * Keyed by name alone, so parameters of the same name in path and query share one value.
 */
type Values = Readonly<Record<string, string>>;

export const outsideBody = ({ parameters }: Pick<PublishedEndpoint, 'parameters'>) =>
  parameters.filter((parameter) => parameter.in !== 'body');

const bodyOf = ({ parameters }: Pick<PublishedEndpoint, 'parameters'>) =>
  parameters.filter((parameter) => parameter.in === 'body');

export const takesBody = (endpoint: Pick<PublishedEndpoint, 'parameters'>): boolean =>
  bodyOf(endpoint).length > 0;

/**
 * The name alone is not enough: a `from` of type string described only as YYYY-MM-DD keeps its
 * example and gets no time of day.
 */
const isTimeBound = ({ name, type, description }: DocParameter): boolean =>
  (name === 'from' || name === 'to') &&
  (/number|integer/i.test(type) || /时间戳|HH:MM:SS/i.test(description));

/** Every parameter's example; a span of time covers the last 24 hours. */
export function initialParamValues(endpoint: Pick<PublishedEndpoint, 'parameters'>, now: number): Values {
  return Object.fromEntries(
    outsideBody(endpoint).map((parameter) => {
      const { name, example } = parameter;
      // String joins a list with commas, so ['IF', 'IO'] becomes "IF,IO"; a missing or null
      // example becomes an empty input.
      if (!isTimeBound(parameter)) return [name, String(example ?? '')];
      return [name, formatTime(name === 'from' ? now - DAY_MS : now, TIME_FORMATS.SECOND)];
    }),
  );
}

function exampleValue(example: unknown): unknown {
  // Only text wholly framed by braces or brackets is tried as JSON. A string such as "202609"
  // therefore stays a string and does not turn into a number.
  if (typeof example !== 'string' || !/^\s*(\{[\s\S]*\}|\[[\s\S]*\])\s*$/.test(example))
    return example ?? undefined;
  try {
    return JSON.parse(example);
  } catch {
    // Framed text that is no valid JSON, such as "{a}", is kept as it was written.
    return example;
  }
}

function emptyValue(type: string): unknown {
  // Lists are asked for first, so a type such as "array<object>" gives [] and not {}.
  if (type.includes('array')) return [];
  if (type.includes('object')) return {};
  if (type.includes('boolean')) return false;
  return /number|integer/.test(type) ? 0 : '';
}

/** The body with all its examples, and something in place of whatever else is required. */
export function initialBodyText(endpoint: Pick<PublishedEndpoint, 'parameters'>): string {
  if (!takesBody(endpoint)) return '';
  const members = bodyOf(endpoint).map(({ name, type, required, example }) => [
    name,
    exampleValue(example) ?? (required ? emptyValue(type) : undefined),
  ]);
  return JSON.stringify(Object.fromEntries(members), null, 2);
}

/**
 * A value of spaces counts as missing, in line with buildRequestUrl, which trims and would leave
 * "{name}" standing in the path.
 */
export const isPathIncomplete = (endpoint: PublishedEndpoint, values: Values): boolean =>
  endpoint.parameters.some(({ in: place, name }) => place === 'path' && !values[name]?.trim());

export function buildRequestUrl(endpoint: PublishedEndpoint, origin: string, values: Values): string {
  const query = new URLSearchParams();
  let path = publicRestPath(endpoint.path);
  for (const { name, in: place } of outsideBody(endpoint)) {
    const value = values[name]?.trim();
    if (!value) continue;
    // The replacement is a function so that signs such as "$&" in a value are taken literally.
    // encodeURIComponent keeps a slash inside its segment: "2/6" becomes "2%2F6".
    if (place === 'path') path = path.replace(`{${name}}`, () => encodeURIComponent(value));
    if (place === 'query') query.set(name, value);
  }
  return `${origin}${path}${query.size ? `?${query}` : ''}`;
}

/** In single quotes a shell takes everything as it stands. */
const quoted = (text: string) => `'${text.replaceAll("'", `'\\''`)}'`;

/** The same request for a terminal. */
export function buildCurl(url: string, method: string, key: string, bodyText: string): string {
  // A blank body adds neither a content type nor -d, so the command stays a plain request.
  const body = bodyText.trim();
  const lines = [
    `curl -X ${method} ${quoted(url)}`,
    `-H ${quoted(`Authorization: Bearer ${key.trim() || 'YOUR_API_KEY'}`)}`,
    `-H ${quoted('Accept: application/json')}`,
  ];
  if (body) lines.push(`-H ${quoted('Content-Type: application/json')}`, `-d ${quoted(body)}`);
  // A backslash at the line's end lets the shell read all lines as one command.
  return lines.join(' \\\n  ');
}
