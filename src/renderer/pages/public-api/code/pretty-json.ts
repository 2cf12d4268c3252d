import { stringEnd } from './string-end';

const INDENT = '  ';
const isBlank = (code: number) => code === 32 || code === 10 || code === 13 || code === 9;
/** A number or a word of JSON goes on until one of these. */
const isEnd = (code: number) => code === 44 || code === 93 || code === 125 || isBlank(code);
/** Longer stretches of text are put together at once: one sum of millions of pieces takes far longer. */
const MOST_PIECE_CHARS = 4 * 1024;

/** Rewrites valid JSON line by line. Numbers stay as they came, for the window rounds those beyond 2^53. */
function indentJson(json: string, mostChars: number): string {
  const lineBreaks = ['\n'];
  const breakAt = (depth: number) => (lineBreaks[depth] ??= `\n${INDENT.repeat(depth)}`);
  const pieces: string[] = [];
  let piece = '';
  let depth = 0;
  let at = 0;
  while (at < json.length && at < mostChars) {
    if (piece.length > MOST_PIECE_CHARS) {
      pieces.push(piece);
      piece = '';
    }
    const start = at++;
    const sign = json[start];
    if (sign === '"') {
      at = stringEnd(json, start);
      const string = json.slice(start, at);
      piece += string.includes('\\') ? JSON.stringify(JSON.parse(string)) : string;
    } else if (sign === ',') piece += sign + breakAt(depth);
    else if (sign === ':') piece += ': ';
    else if (sign === '{' || sign === '[') {
      while (isBlank(json.charCodeAt(at))) at++;
      const isEmpty = json[at] === '}' || json[at] === ']';
      piece += sign + (isEmpty ? json[at++] : breakAt(++depth));
    } else if (sign === '}' || sign === ']') piece += breakAt(--depth) + sign;
    else if (!isBlank(json.charCodeAt(start))) {
      while (at < json.length && !isEnd(json.charCodeAt(at))) at++;
      piece += json.slice(start, at);
    }
  }
  return pieces.join('') + piece;
}

/** More than a first look at an answer needs. */
const BEGINNING_CHARS = 16 * 1024;

/**
 * JSON with two blanks for each level. A text that isn't JSON, or not yet, stays as it is. Whoever can't wait for a
 * long one is told its beginning first.
 */
export function prettyJsonText(input: unknown, onBeginning?: (text: string) => void): string {
  if (input === null || input === undefined) return '';
  if (typeof input !== 'string') {
    try {
      return JSON.stringify(input, null, 2) ?? String(input);
    } catch {
      return String(input);
    }
  }
  const json = input.trim();
  if (!json) return input;
  try {
    JSON.parse(json);
  } catch {
    return input;
  }
  onBeginning?.(indentJson(json, BEGINNING_CHARS));
  return indentJson(json, json.length);
}
