/** What the console of the public data API asks of the Quorvane service, with the account's session. */
export const CONSOLE_PATHS = {
  docs: 'openapi-console/docs',
  status: 'openapi-console/status',
  /** Makes a key for an account that has none; one that has a key keeps it. */
  key: 'openapi-console/api-key',
  /** The former key ends at once, its stream connections with it. */
  refreshKey: 'openapi-console/api-key/refresh',
  overview: 'openapi-console/usage-overview',
  logs: 'openapi-console/usage-logs',
  pendingOAuth: 'openapi-console/mcp-oauth/pending',
  approveOAuth: 'openapi-console/mcp-oauth/approve',
  denyOAuth: 'openapi-console/mcp-oauth/deny',
} as const;

/** Below the public API's own origin, with the key as the bearer. */
export const PUBLIC_API_PREFIX = '/public-api';
export const REST_BASE_PATH = '/public-api/v1';
export const OPENAPI_PATH = '/public-api/openapi.json';
/** Where the public stream answers WebSocket connections, with the key as the password. */
export const PUBLIC_STREAM_PATH = '/public-api/mqtt';

export interface ApiLimits {
  daily_quota: number;
  rate_limit_per_minute: number;
}

export const DEFAULT_API_LIMITS: ApiLimits = { daily_quota: 5000, rate_limit_per_minute: 120 };

/** Those of one account, as far as an answer names them. */
type NamedLimits = { [Name in keyof ApiLimits]: number | null };

export interface OpenApiConsoleStatus {
  has_key: boolean;
  eligible: boolean;
  /** The whole key. */
  api_key: { api_key: string } | null;
  /** Only after a key was made or replaced. */
  plaintext_api_key?: string;
  usage: { today_count: number | null };
  limits: NamedLimits;
}

export interface OpenApiUsageOverview {
  today: { count: number | null; success: number | null; avg_latency_ms: number | null };
  limits: NamedLimits;
  /** A calendar day each on the Shanghai clock ("YYYY-MM-DD"), today last, days without calls as 0. */
  daily: { date: string; count: number | null }[];
}

/** Sent as the query. Days are "YYYY-MM-DD", both included; pages count from 1. */
export interface UsageLogFilter {
  from_date: string;
  to_date: string;
  route_key?: string;
  page: number;
  page_size: number;
}

export interface OpenApiUsageLogItem {
  /** "YYYY-MM-DD HH:MM:SS" */
  time: string | null;
  request_path: string | null;
  status_code: number | null;
  latency_ms: number | null;
  error_code: string | null;
  request_id: string | null;
}

/** Newest first. */
export interface OpenApiUsageLogsPage {
  items: OpenApiUsageLogItem[];
  total: number;
  page_size: number;
}

export interface ApiErrorRow {
  status: number;
  code: string;
  description: string;
}

/** A row of a table of fields. */
export interface DocField {
  name: string;
  type: string;
  description: string;
  example: string;
}

/** One source of the public stream, as the documentation describes it. */
export interface MqttSourceDoc {
  source: string;
  title: string;
  description: string;
  topic: string;
  /** The topic with placeholders, which works as it is printed: its values are examples. */
  filterTemplate?: string;
  /** One topic a line. */
  filterExample?: string;
  filterFields?: DocField[];
  filter?: string;
  fields: DocField[];
  /** A whole message as JSON. */
  example: string;
}

export interface DocParameter {
  name: string;
  /** "path", "query", "header", "body" */
  in: string;
  required: boolean;
  type: string;
  description: string;
  example?: unknown;
}

/** A field of an answer's `data`. */
export interface DataField {
  path?: string;
  name?: string;
  type?: string;
  description?: string;
  example?: unknown;
}

/** What the console knows of an endpoint beside the OpenAPI document. */
export interface EndpointSupplement {
  method: string;
  path: string;
  operation_id?: string;
  /** By which the log is filtered. */
  route_key?: string;
  title?: string;
  description?: string;
  group?: string;
  tag?: string;
  subcategory?: string;
  permission?: string;
  plans?: string[];
  rate_limit_per_minute?: number;
  concurrency?: number;
  timeout_seconds?: number;
  pagination?: unknown;
  realtime?: unknown;
  deprecated?: boolean;
  data_shape?: string;
  empty_data?: unknown;
  data_fields?: DataField[];
  /** A type that isn't given is "string". */
  parameters?: (Omit<DocParameter, 'type' | 'description'> & { type?: string; description?: string })[];
  response_parameters?: { name: string; type?: string; description?: string; example?: unknown }[];
  example?: string;
  response_example?: object;
}

/** The service leaves out whatever the portal's own guide says as well. */
export interface OpenApiConsoleDocs {
  auth_header?: string;
  auth_description?: string;
  request_headers?: { name: string; required: boolean; example: string; description: string }[];
  response_shape?: Record<string, unknown>;
  quick_start?: { step: number; title: string; description: string; curl?: string }[];
  common_response_fields?: unknown;
  response_description?: Record<string, string>;
  data_notes?: { name: string; format: string; description: string; example?: string }[];
  empty_data_policy?: { status: number; data: unknown; description: string };
  default_rate_limit_per_minute?: number;
  default_daily_quota?: number;
  endpoints?: EndpointSupplement[];
  errors?: ApiErrorRow[];
  mqtt_broker_url?: string;
  mqtt_sources?: MqttSourceDoc[];
}

interface PublicApiError {
  code: string;
  message: string;
  /** Seconds until the next call is answered. */
  retry_after?: number;
}

/** Every answer of the public API. */
export interface PublicApiReply {
  request_id: string;
  data: unknown;
  meta: { plan: string; remaining: number } | null;
  error: PublicApiError | null;
}

/** An operation of the OpenAPI document; whatever else the document holds isn't read. */
export interface OpenApiOperation {
  operationId?: string;
  tags?: string[];
  summary?: string;
  description?: string;
  deprecated?: boolean;
  parameters?: {
    name: string;
    in: string;
    required?: boolean;
    description?: string;
    example?: unknown;
    schema?: { type?: string };
  }[];
  requestBody?: {
    content?: Record<
      string,
      {
        schema?: {
          properties?: Record<string, { type?: string; description?: string; example?: unknown }>;
          required?: string[];
        };
      }
    >;
  };
  responses?: Record<string, { description?: string; content?: Record<string, { example?: unknown }> }>;
  'x-zent'?: Partial<Omit<EndpointSupplement, 'method' | 'path' | 'parameters' | 'response_example'>>;
}

export interface OpenApiDocument {
  openapi: string;
  info: { title: string; version: string };
  servers?: { url: string }[];
  tags?: { name: string; description?: string }[];
  /** Path, then method in small letters. */
  paths: Record<string, Record<string, OpenApiOperation>>;
}
