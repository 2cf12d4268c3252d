import { stringEnd } from './string-end';

/** A stretch of code in one colour. */
export interface CodePiece {
  readonly text: string;
  readonly look: string;
}

const PLAIN = 'text-code-plain';
const JSON_TOKEN = /"|-?\d+(?:\.\d+)?(?:[eE][+-]?\d+)?|\b(?:true|false|null)\b|[{}[\],]/g;
const KEY_COLON = /\s*:/y;
const CURL_TOKEN = /\bcurl\b|-[A-Za-z]+\b|\b(?:GET|POST|PUT|PATCH|DELETE|HEAD|OPTIONS)\b|["'\\]/g;

/** Cuts a text into tokens and what lies between them; together they are the text. A half-typed one will do. */
function cut(
  source: string,
  token: RegExp,
  add: (at: number, sign: string) => readonly CodePiece[],
): CodePiece[] {
  const pieces: CodePiece[] = [];
  // Neighbours of one colour are one piece: the page has fewer elements to draw.
  const push = ({ text, look }: CodePiece) => {
    const last = pieces.at(-1);
    if (last?.look === look) pieces[pieces.length - 1] = { text: last.text + text, look };
    else if (text) pieces.push({ text, look });
  };
  let done = 0;
  token.lastIndex = 0;
  for (let found = token.exec(source); found; found = token.exec(source)) {
    const added = add(found.index, found[0]);
    if (!added.length) continue;
    push({ text: source.slice(done, found.index), look: PLAIN });
    added.forEach(push);
    done = found.index + added.reduce((length, { text }) => length + text.length, 0);
    token.lastIndex = done;
  }
  push({ text: source.slice(done), look: PLAIN });
  return pieces;
}

export const highlightJson = (source: string): CodePiece[] =>
  cut(source, JSON_TOKEN, (at, sign) => {
    if (sign === '"') {
      const end = stringEnd(source, at);
      if (end < 0) return [];
      const text = source.slice(at, end);
      KEY_COLON.lastIndex = end;
      const colon = KEY_COLON.exec(source)?.[0];
      if (!colon) return [{ text, look: 'text-code-string' }];
      return [
        { text, look: 'text-code-key' },
        { text: colon, look: PLAIN },
      ];
    }
    if (/[{}[\],]/.test(sign)) return [{ text: sign, look: PLAIN }];
    return [{ text: sign, look: /^[tfn]/.test(sign) ? 'text-code-literal' : 'text-code-number' }];
  });

export const highlightCurl = (source: string): CodePiece[] =>
  cut(source, CURL_TOKEN, (at, sign) => {
    if (sign === '"' || sign === "'") {
      const end = stringEnd(source, at);
      return end < 0 ? [] : [{ text: source.slice(at, end), look: 'text-code-string' }];
    }
    if (sign === '\\') return [{ text: sign, look: 'text-code-continuation' }];
    if (sign === 'curl') return [{ text: sign, look: 'font-bold text-code-number' }];
    if (sign.startsWith('-')) return [{ text: sign, look: 'text-code-option' }];
    return [{ text: sign, look: 'font-bold text-code-literal' }];
  });

const ENTITIES: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

/** The same pieces as markup, for texts with too many of them to be elements of the page each. */
export const markupOf = (pieces: readonly CodePiece[]): string =>
  pieces
    .map(
      ({ text, look }) =>
        `<span class="${look}">${text.replace(/[&<>"]/g, (sign) => ENTITIES[sign]!)}</span>`,
    )
    .join('');
