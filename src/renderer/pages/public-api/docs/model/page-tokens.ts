import type { PublishedEndpoint } from './published-endpoints';
import { normalizeEndpointPath } from './rest-paths';

/**
 * Pages of the documentation have keys: "guide", "mqtt-connect", "mcp", "errors", "mqtt:" with a source, "rest:"
 * with the place of an endpoint. In the address stands a token, which outlives a change of the endpoints' order.
 */
export function selectedKeyToHash(key: string, endpoints: readonly PublishedEndpoint[]): string | undefined {
  if (key === 'guide') return 'rest';
  if (key === 'mqtt-connect') return 'mqtt';
  if (key === 'mcp' || key === 'errors' || key.startsWith('mqtt:')) return key;
  const index = key.startsWith('rest:') ? Number(key.slice('rest:'.length)) : -1;
  const endpoint = endpoints[index];
  if (!endpoint) return undefined;
  const path = normalizeEndpointPath(endpoint.path);
  // The path alone means its first method.
  return findEndpoint(path, endpoints) === index ? `rest:${path}` : `rest:${endpoint.method} ${path}`;
}

interface PagePlace {
  readonly key: string;
  /** What has to be open in the tree for the page to be seen there. */
  readonly section: 'rest' | 'mqtt' | 'mcp' | 'ref';
  readonly group?: string;
}

const FIXED: Readonly<Record<string, PagePlace>> = {
  rest: { key: 'guide', section: 'rest' },
  guide: { key: 'guide', section: 'rest' },
  mqtt: { key: 'mqtt-connect', section: 'mqtt' },
  'mqtt-connect': { key: 'mqtt-connect', section: 'mqtt' },
  mcp: { key: 'mcp', section: 'mcp' },
  errors: { key: 'errors', section: 'ref' },
};

function findEndpoint(path: string, endpoints: readonly PublishedEndpoint[]): number {
  const target = normalizeEndpointPath(path);
  const paths = endpoints.map((endpoint) => normalizeEndpointPath(endpoint.path));
  const exact = paths.findIndex(
    (own, index) => own === target || `${endpoints[index]?.method} ${own}` === target,
  );
  if (exact >= 0) return exact;
  const bare = (text: string) => text.replaceAll('{}', '');
  return paths.findIndex((own) => own.endsWith(target) || target.endsWith(own) || bare(own) === bare(target));
}

/** The page that a token names; undefined for an unknown one, and for endpoints that have not been loaded yet. */
export function pageOfToken(token: string, endpoints?: readonly PublishedEndpoint[]): PagePlace | undefined {
  if (Object.hasOwn(FIXED, token)) return FIXED[token];
  if (token.startsWith('mcp:')) return FIXED.mcp;
  if (token.startsWith('mqtt:')) return { key: token, section: 'mqtt' };
  if (!token.startsWith('rest:') || !endpoints) return undefined;

  const group = token.startsWith('rest:group:') ? token.slice('rest:group:'.length) : undefined;
  const index =
    group === undefined
      ? findEndpoint(token.slice('rest:'.length), endpoints)
      : endpoints.findIndex(({ tag }) => tag === group);
  return {
    key: index < 0 ? 'guide' : `rest:${index}`,
    section: 'rest',
    group: group ?? endpoints[index]?.tag,
  };
}
