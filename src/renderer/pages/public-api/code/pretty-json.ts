import { stringEnd } from './string-end';

const INDENT = '  ';
const BARE_VALUE = /[^\s{}[\],:"]+/y;
const CLOSED_AT_ONCE = /\s*[}\]]/y;

/** Rewrites valid JSON line by line. Numbers stay as they came, for the window rounds those beyond 2^53. */
function indentJson(json: string): string {
  const parts: string[] = [];
  let depth = 0;
  let at = 0;
  const newLine = () => `\n${INDENT.repeat(depth)}`;
  while (at < json.length) {
    const sign = json.charAt(at);
    if (sign === '"') {
      const end = stringEnd(json, at);
      const text = json.slice(at, end);
      parts.push(text.includes('\\') ? JSON.stringify(JSON.parse(text)) : text);
      at = end;
      continue;
    }
    BARE_VALUE.lastIndex = at;
    const value = BARE_VALUE.exec(json)?.[0];
    if (value) {
      parts.push(value);
      at += value.length;
      continue;
    }
    at++;
    if (sign === '{' || sign === '[') {
      CLOSED_AT_ONCE.lastIndex = at;
      if (CLOSED_AT_ONCE.test(json)) {
        parts.push(sign === '{' ? '{}' : '[]');
        at = CLOSED_AT_ONCE.lastIndex;
      } else {
        depth++;
        parts.push(sign, newLine());
      }
    } else if (sign === '}' || sign === ']') {
      depth--;
      parts.push(newLine(), sign);
    } else if (sign === ',') parts.push(sign, newLine());
    else if (sign === ':') parts.push(': ');
  }
  return parts.join('');
}

/** JSON with two blanks for each level. A text that isn't JSON, or not yet, stays as it is. */
export function prettyJsonText(input: unknown): string {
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
  return indentJson(json);
}
