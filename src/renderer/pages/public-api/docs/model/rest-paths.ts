import { getServiceSettings } from '@/bridge';
import { REST_BASE_PATH } from '@/http/public-api/public-api-contract';

/** The prefix of earlier days, which examples may still name. */
const FORMER_BASE_PATH = '/openapi/v1';

const isBelow = (path: string, base: string) => path === base || path.startsWith(`${base}/`);

/** The same for one endpoint, whatever its prefix and the names in its placeholders. */
export const normalizeEndpointPath = (path: string): string =>
  path
    .replace(/^\/public-api\/v1/, '')
    .replace(/^\/openapi\/v1/, '')
    .replace(/\{[^}]*\}/g, '{}');

export function publicRestPath(path: string): string {
  if (path.startsWith(REST_BASE_PATH)) return path;
  if (isBelow(path, FORMER_BASE_PATH)) return REST_BASE_PATH + path.slice(FORMER_BASE_PATH.length);
  return `${REST_BASE_PATH}${path.startsWith('/') ? '' : '/'}${path}`;
}

/** What follows an origin that is only the beginning of another one, as of the same host on another port. */
const GOES_ON = /^(?:[.:]?\w|-)/;

/** Examples are written against the service's own addresses; the reader's are those that this app is set to. */
export function rewriteDocsHost(text: string, origin: string): string {
  const { webOrigin } = getServiceSettings();
  const move = (found: string, at: number) => (GOES_ON.test(text.slice(at + found.length)) ? found : origin);
  const moved = webOrigin ? text.replaceAll(webOrigin, move) : text;
  return moved.replaceAll(FORMER_BASE_PATH, REST_BASE_PATH);
}
