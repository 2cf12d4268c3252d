import type {
  DataField,
  DocParameter,
  EndpointSupplement,
  OpenApiConsoleDocs,
  OpenApiDocument,
  OpenApiOperation,
} from '@/http/public-api/public-api-contract';
import { isRecord } from '@/shared-core/records';
import { normalizeEndpointPath } from './rest-paths';

type Metadata = NonNullable<OpenApiOperation['x-zent']>;

interface ResponseField {
  readonly name: string;
  readonly type: string;
  readonly description: string;
  readonly example?: unknown;
}

/** One endpoint as the documentation shows it. */
export interface PublishedEndpoint {
  /** In capitals. */
  readonly method: string;
  readonly path: string;
  readonly routeKey: string;
  readonly title: string;
  readonly description: string;
  readonly tag?: string;
  readonly deprecated: boolean;
  readonly rateLimit?: number | null;
  readonly pagination?: unknown;
  readonly realtime?: unknown;
  readonly parameters: readonly DocParameter[];
  readonly responseFields: readonly ResponseField[];
  readonly example: string;
  readonly responseExample: object;
}

const routeOf = (method: string, path: string) => `${method.toUpperCase()} ${normalizeEndpointPath(path)}`;

function bodyParameters(operation: OpenApiOperation): DocParameter[] {
  const schema = operation.requestBody?.content?.['application/json']?.schema;
  return Object.entries(schema?.properties ?? {}).map(([name, { type, description, example }]) => ({
    name,
    in: 'body',
    required: schema?.required?.includes(name) ?? false,
    type: type ?? 'string',
    description: description ?? '',
    example,
  }));
}

function mergeParameters(operation: OpenApiOperation, extra: EndpointSupplement | undefined): DocParameter[] {
  const documented = (operation.parameters ?? []).map((parameter) => ({
    name: parameter.name,
    in: parameter.in,
    required: parameter.in === 'path' || Boolean(parameter.required),
    type: parameter.schema?.type ?? 'string',
    description: parameter.description ?? '',
    example: parameter.example,
  }));
  const others = (extra?.parameters ?? []).map((parameter) => ({
    ...parameter,
    type: parameter.type ?? 'string',
    description: parameter.description ?? '',
  }));
  const extraBody = others.filter(({ in: place }) => place === 'body');
  const merged = [...documented];
  for (const parameter of [...bodyParameters(operation), ...extraBody]) {
    const isKnown = merged.some(({ name, in: place }) => name === parameter.name && place === parameter.in);
    if (!isKnown) merged.push({ ...parameter, example: parameter.example });
  }
  return merged.length ? merged : others;
}

function responseFields(extra: EndpointSupplement | undefined, metadata: Metadata): ResponseField[] {
  const data = extra?.data_fields?.length ? extra.data_fields : metadata.data_fields;
  const told = extra?.response_parameters?.length ? extra.response_parameters : metadata.response_parameters;
  const fields: readonly DataField[] = (data?.length ? data : told) ?? [];
  return fields.map(({ path, name, type, description, example }) => ({
    name: path ?? name ?? '',
    type: type ?? '',
    description: description ?? '',
    example,
  }));
}

function responseExample(operation: OpenApiOperation, extra: EndpointSupplement | undefined): object {
  const own = extra?.response_example;
  if (own && Object.keys(own).length) return own;
  const documented = operation.responses?.['200']?.content?.['application/json']?.example;
  return isRecord(documented) && !Array.isArray(documented) ? documented : {};
}

/** The operations of the OpenAPI document, in its order, each with what the console knows besides. */
export function publishedEndpoints(
  document: OpenApiDocument,
  console?: Pick<OpenApiConsoleDocs, 'endpoints'>,
): PublishedEndpoint[] {
  const supplements = console?.endpoints ?? [];
  const byOperation = new Map(supplements.map((extra) => [extra.operation_id, extra]));
  const byRoute = new Map(supplements.map((extra) => [routeOf(extra.method, extra.path), extra]));

  return Object.entries(document.paths).flatMap(([path, methods]) =>
    Object.entries(methods).flatMap(([method, operation]) => {
      const { operationId } = operation;
      if (!operationId) return [];
      const extra = byOperation.get(operationId) ?? byRoute.get(routeOf(method, path));
      const metadata = operation['x-zent'] ?? {};
      return {
        method: method.toUpperCase(),
        path,
        routeKey: extra?.route_key ?? operationId,
        title: operation.summary ?? extra?.title ?? operationId,
        description: operation.description ?? extra?.description ?? '',
        tag: operation.tags?.[0] ?? extra?.tag ?? extra?.group,
        deprecated: operation.deprecated ?? extra?.deprecated ?? false,
        rateLimit: metadata.rate_limit_per_minute ?? extra?.rate_limit_per_minute,
        pagination: metadata.pagination ?? extra?.pagination,
        realtime: metadata.realtime ?? extra?.realtime,
        parameters: mergeParameters(operation, extra),
        responseFields: responseFields(extra, metadata),
        example: extra?.example || metadata.example || '',
        responseExample: responseExample(operation, extra),
      };
    }),
  );
}
