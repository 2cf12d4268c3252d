/*
 * Writes the OpenAPI document from the operations table by asking the market each operation once,
 * so the examples are real answers. One set of example values serves both to ask the operation and
 * to document its parameters. The finished document is kept in a closure until the day changes,
 * and callers who come while it is being written share the same promise.
 */
import { setImmediate as nextTurn } from 'node:timers/promises';
import {
  type DataField,
  DEFAULT_API_LIMITS,
  type OpenApiDocument,
  type OpenApiOperation,
  REST_BASE_PATH,
} from '@/http/public-api/public-api-contract';
import { dayCode } from '@/shared-core/clock';
import type { Look, MarketView } from '../market-view';
import { answerOperation } from './answer-operation';
import { excerptOf } from './excerpt';
import { FIELDS, type FieldName } from './fields';
import { type Operation, TAGS, type Tag } from './operation';
import { OPERATIONS } from './operations';
import { PARAMETERS, type ParameterName } from './parameters';

/** "/volatility/surfaces/{productUnd}" → ["productUnd"] */
const pathParameters = ({ path }: Pick<Operation, 'path'>): ParameterName[] =>
  [...path.matchAll(/{(\w+)}/g)].map(([, name]) => name as ParameterName);

/** Values with which an operation answers at that moment. */
export function exampleOf(view: MarketView, operation: Operation): Partial<Record<ParameterName, string>> {
  // The order matters: path parameters, then required ones, then optional ones. The documentation
  // lists the parameters in the order of these keys.
  const names = [...pathParameters(operation), ...(operation.needs ?? []), ...(operation.takes ?? [])];
  return Object.fromEntries(names.map((name) => [name, String(PARAMETERS[name].example(view))]));
}

/** An operation's address with these values. */
export function addressOf(
  operation: Operation,
  values: Readonly<Partial<Record<ParameterName, string>>>,
): string {
  const fixed = pathParameters(operation);
  // A value is encoded so that it stays one segment: "a/b" becomes "a%2Fb". A path value that
  // isn't given leaves its segment empty.
  const path = operation.path.replace(/{(\w+)}/g, (_, name: ParameterName) =>
    encodeURIComponent(values[name] ?? ''),
  );
  // Values already used in the path are left out, so none appears twice. If nothing remains, the
  // address has no question mark.
  const query = new URLSearchParams(
    Object.entries(values).filter(([name]) => !fixed.includes(name as ParameterName)),
  );
  return `${REST_BASE_PATH}/${path}${query.size > 0 ? `?${query}` : ''}`;
}

/** "expiries", "expiries[].exp" */
function dataFieldsOf({ data, rows = {} }: Pick<Operation, 'data' | 'rows'>): DataField[] {
  // Goes depth first, so a field comes right before the fields below it. `rows` is looked up by
  // name alone: a name has the same fields wherever it is nested, and one that contained itself,
  // directly or through others, would never end.
  const describe = (name: FieldName, before: string): DataField[] => {
    const [type, description] = FIELDS[name];
    const path = before + name;
    const below = rows[name]?.flatMap((field) =>
      describe(field, type === 'array' ? `${path}[].` : `${path}.`),
    );
    return [{ path, type, description }, ...(below ?? [])];
  };
  return data.flatMap((name) => describe(name, ''));
}

async function describeOperation(
  view: MarketView,
  tag: Tag,
  operation: Operation,
): Promise<OpenApiOperation> {
  const values = exampleOf(view, operation);
  const fixed = pathParameters(operation);
  const required = [...fixed, ...(operation.needs ?? [])];
  // The whole answer is worked out first and cut down afterwards, to two entries for each list, so
  // that the document stays short.
  const data = excerptOf(await answerOperation(operation, view, values));
  const example = {
    request_id: 'req_xxx',
    data,
    meta: { plan: 'trial', remaining: DEFAULT_API_LIMITS.rate_limit_per_minute - 1 },
    error: null,
  };
  return {
    operationId: operation.id,
    tags: [tag],
    summary: operation.summary,
    description: `${operation.summary}。没有匹配数据时返回 200 和空对象 data。`,
    parameters: (Object.keys(values) as ParameterName[]).map((name) => ({
      name,
      in: fixed.includes(name) ? 'path' : 'query',
      required: required.includes(name),
      description: PARAMETERS[name].description,
      example: PARAMETERS[name].example(view),
      schema: { type: PARAMETERS[name].type },
    })),
    responses: { 200: { description: '成功', content: { 'application/json': { example } } } },
    'x-zent': {
      permission: 'read',
      plans: ['trial'],
      rate_limit_per_minute: DEFAULT_API_LIMITS.rate_limit_per_minute,
      data_shape: 'object',
      empty_data: {},
      data_fields: dataFieldsOf(operation),
    },
  };
}

async function describeAll(view: MarketView): Promise<OpenApiDocument> {
  const paths: OpenApiDocument['paths'] = {};
  for (const tag of Object.keys(TAGS) as Tag[]) {
    for (const operation of OPERATIONS[tag]) {
      paths[`${REST_BASE_PATH}/${operation.path}`] = { get: await describeOperation(view, tag, operation) };
      // Others get their answers in between.
      await nextTurn();
    }
  }
  return {
    openapi: '3.1.0',
    info: { title: 'Quorvane Tarvik Public Data API', version: '1.0.0' },
    tags: Object.entries(TAGS).map(([name, description]) => ({ name, description })),
    paths,
  };
}

/** The document of the day: its examples are those of contracts that trade. */
export function createDocumentation(look: Look): () => Promise<OpenApiDocument> {
  let written: { day: string; document: Promise<OpenApiDocument> } | undefined;
  return () => {
    const view = look();
    // Holds both the calendar day and the trading day, because they can change at different
    // moments. A change in either makes the document be written anew.
    const day = `${dayCode(view.at)} ${view.market.tradingDayAt(view.at)}`;
    if (written?.day === day) return written.document;
    const document = describeAll(view);
    // Stored before it is finished: a second call during the writing gets this promise and doesn't
    // start the work again.
    written = { day, document };
    // A failure is tried again.
    document.catch(() => {
      // By the time it fails, a document of a later day may have taken its place; that one is
      // kept. The callers of the failed one still see the failure, as they hold the promise
      // itself.
      if (written?.document === document) written = undefined;
    });
    return document;
  };
}
