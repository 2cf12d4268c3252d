import { openApiConsoleApi } from '@/http/public-api/console-api';
import {
  type ApiErrorRow,
  type MqttSourceDoc,
  OPENAPI_PATH,
  type OpenApiConsoleDocs,
  type OpenApiDocument,
} from '@/http/public-api/public-api-contract';
import { omitNulls } from '@/http/public-api/read-console';
import { MQTT_BROKER_URL, MQTT_SOURCE_DOCS } from '../stream/stream-docs';
import { guideFallback } from './guide-fallback';
import { type PublishedEndpoint, publishedEndpoints } from './published-endpoints';

type GuideDocs = ReturnType<typeof guideFallback>;

/** Everything that the documentation shows. */
export interface PublicDocs {
  readonly origin: string;
  readonly guide: Required<Pick<OpenApiConsoleDocs, keyof GuideDocs>>;
  readonly endpoints: readonly PublishedEndpoint[];
  /** The tags of the endpoints, in the order of the document. */
  readonly groups: readonly { readonly key: string; readonly title: string }[];
  readonly errors: readonly ApiErrorRow[];
  readonly brokerUrl: string;
  readonly sources: readonly MqttSourceDoc[];
}

/** Whether the service has said something: nothing, zero and whatever is empty leave the guide's own words. */
const isGiven = (value: unknown): boolean =>
  typeof value === 'object' && value !== null ? Object.keys(value).length > 0 : Boolean(value);

export function createPublicDocs(
  origin: string,
  document?: OpenApiDocument,
  console: OpenApiConsoleDocs = {},
): PublicDocs {
  const own = guideFallback(origin);
  const told = Object.entries(console).filter(([name, value]) => name in own && isGiven(value));
  return {
    origin,
    guide: { ...own, ...Object.fromEntries(told) },
    endpoints: document ? publishedEndpoints(document, console) : [],
    groups: (document?.tags ?? [])
      .filter(({ name }) => name)
      .map(({ name, description }) => ({
        key: name,
        title: description || name,
      })),
    errors: console.errors ?? [],
    brokerUrl: console.mqtt_broker_url || MQTT_BROKER_URL,
    sources: console.mqtt_sources?.length ? console.mqtt_sources : MQTT_SOURCE_DOCS,
  };
}

/** Reads the published document. It is public: neither the session nor a key goes along. */
export async function loadOpenApiDocument(origin: string, signal?: AbortSignal): Promise<OpenApiDocument> {
  const response = await fetch(`${origin}${OPENAPI_PATH}`, {
    headers: { Accept: 'application/json' },
    credentials: 'omit',
    signal: signal ?? null,
  });
  if (!response.ok) throw new Error(`Public API 文档加载失败 (${response.status})`);
  const document: OpenApiDocument = omitNulls(await response.json());
  if (!document?.paths) throw new Error('文档加载失败');
  return document;
}

export async function loadPublicDocs(origin: string, signal?: AbortSignal): Promise<PublicDocs> {
  const [document, console] = await Promise.all([
    loadOpenApiDocument(origin, signal),
    // The documentation reads well without them.
    openApiConsoleApi.getDocs().catch(() => undefined),
  ]);
  return createPublicDocs(origin, document, console);
}
