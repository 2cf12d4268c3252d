/** Marks who shared a link; whoever registers through it counts as invited. */
const INVITE_PARAMETER = 'shareInvite';

/** The address of some content on the public web site, also when it came from another host. */
export function buildContentShareUrl(source: string, publicOrigin: string, token?: string): string {
  const { pathname, search, hash } = new URL(source, publicOrigin);
  const url = new URL(publicOrigin);
  url.pathname = pathname;
  url.search = search;
  url.hash = hash;
  url.searchParams.delete(INVITE_PARAMETER);
  if (token) url.searchParams.append(INVITE_PARAMETER, token);
  return url.toString();
}

const CODES = [
  [/^\/strategy\/builder\/[^/]+/, '/strategy/builder/[code]'],
  [/^\/trade\/[^/]+.*/, '/trade/[code]'],
  [/^\/chart\/light\/[^/]+.*/, '/chart/light/[code]'],
  [/^\/volatility\/analysis\/[^/]+.*/, '/volatility/analysis/[code]'],
] as const;

const upTo = (text: string, sign: string) => text.split(sign, 1)[0] || text;

function pathOf(input: string): string {
  if (!input.startsWith('http')) return upTo(upTo(input, '?'), '#');
  return URL.canParse(input) ? new URL(input).pathname : upTo(input, '?');
}

/** The path as it is counted: without the codes of single strategies, trades and products. */
export function normalizeSharePath(input: string): string {
  const path = pathOf(input);
  const known = CODES.find(([pattern]) => pattern.test(path));
  return known ? path.replace(known[0], known[1]) : path || '/';
}

/** An address as people read it: host, path and query. */
export function formatShareDisplayUrl(url: string, webSite: string): string {
  if (!URL.canParse(url, webSite)) return url.replace(/^https?:\/\//, '');
  const { host, pathname, search } = new URL(url, webSite);
  return pathname === '/' && !search ? host : host + pathname + search;
}
