import { pinyin } from 'pinyin-pro';

const CHINESE = /\p{Script=Han}/u;

const tokenCache = new Map<string, readonly string[]>();

/** The texts by which a name is found: itself, its pinyin and its initials (豆粕, doupo, dp). */
export function getSearchTokens(text: string): readonly string[] {
  const key = text.trim().toLowerCase();
  if (key === '') return [];
  const known = tokenCache.get(key);
  if (known) return known;
  const tokens = CHINESE.test(key) ? [key, ...toPinyin(key)] : [key];
  tokenCache.set(key, tokens);
  return tokens;
}

function toPinyin(text: string): [full: string, initials: string] {
  const syllables = pinyin(text, { toneType: 'none', type: 'array', nonZh: 'consecutive', v: true });
  const initials = syllables.map((syllable) => syllable.trim()[0] ?? '');
  return [syllables.join('').toLowerCase(), initials.join('').toLowerCase()];
}

export function buildSearchText(label: string, underlyingCode: string, productCode: string): string {
  return [...getSearchTokens(label), underlyingCode.toLowerCase(), productCode.toLowerCase()].join(' ');
}

export function normalizeSearchQuery(query: string): string {
  return query.trim().toLowerCase().replace(/\s+/g, ' ');
}

/** Fewer letters than this match only from the start, or every initial would be a hit. */
const SHORTEST_INNER_MATCH = 3;

function scoreToken(token: string, word: string): number {
  if (token === word) return 4;
  if (token.startsWith(word)) return 3;
  const isTelling = word.length >= SHORTEST_INNER_MATCH || CHINESE.test(word);
  return isTelling && token.includes(word) ? 1 : 0;
}

/** 0 when a word of the query is found in none of the texts; the closer the match, the higher. */
export function scoreSearchFields(fields: readonly string[], query: string): number {
  const normalized = normalizeSearchQuery(query);
  if (normalized === '') return 0;
  const tokens = fields.flatMap(getSearchTokens);
  const best = (word: string) => Math.max(0, ...tokens.map((token) => scoreToken(token, word)));
  const whole = best(normalized);
  if (whole > 0) return whole;
  const scores = normalized.split(' ').map(best);
  return scores.includes(0) ? 0 : scores.reduce((sum, score) => sum + score, 0) / scores.length;
}

/** The same for a product. Its very code, then its very name go first: cj is 红枣 (CJ), and 纯碱 only by its initials. */
export function scoreProduct(code: string, name: string, query: string): number {
  const wanted = normalizeSearchQuery(query);
  if (wanted === '') return 0;
  if (code.toLowerCase() === wanted) return 6;
  if (name.toLowerCase() === wanted) return 5;
  return scoreSearchFields([name, code], query);
}
