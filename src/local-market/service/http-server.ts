import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import { setTimeout as delay } from 'node:timers/promises';
import { BUSINESS_API_PREFIX } from '@/http/client/business-contract';
import { API_PREFIX, CLIENT_TICKET_PATH, SERVICE_HEADERS } from '@/http/client/service-contract';
import { PUBLIC_API_PREFIX } from '@/http/public-api/public-api-contract';
import type { AccountBook } from './account/account-book';
import { type BusinessApi, researchFailure } from './business/business-api';
import { ServiceFailure, ValidationFailure } from './failure';
import { refusalOf, type ServiceFaults } from './faults/service-faults';
import { isCalledAsLocal } from './local-names';
import type { PublicApi } from './public-api/public-api';
import type { Reply } from './reply';
import { createRouter, type Route, type SignedInCall } from './route';
import { TicketOffice } from './ticket-office';

const LARGEST_BODY = 64 * 1024 * 1024;

export type ServedFile = { type: string; content: Buffer } | undefined;

export interface HttpServerOptions {
  routes: readonly Route[];
  accounts: AccountBook;
  business: BusinessApi;
  faults: ServiceFaults;
  publicApi: PublicApi;
  /** Answers what lies outside the API, or undefined. */
  serveFile(path: string): Promise<ServedFile>;
}

/** The REST side: reads a request, checks ticket, token and body, and wraps the answer in its envelope. */
export function createHttpServer(options: HttpServerOptions): Server {
  const { routes, accounts, business, faults, publicApi, serveFile } = options;
  const findRoute = createRouter(routes);
  const tickets = new TicketOffice();

  async function answer(request: IncomingMessage, url: URL): Promise<Reply> {
    const method = request.method ?? 'GET';
    const path = url.pathname.slice(API_PREFIX.length + 1);
    if (method === 'POST' && path === CLIENT_TICKET_PATH) return success(tickets.issue());
    const match = findRoute(method, path);
    if (!match) throw new ServiceFailure(404, '接口不存在');
    const { route, params } = match;

    const content = await readContent(request);
    const type = request.headers['content-type'] ?? '';
    const isForm = type.startsWith('multipart/form-data');
    if (!route.unsigned) {
      // A form is signed as an empty body.
      const body = isForm ? new Uint8Array() : content;
      tickets.check({ method, url: request.url ?? '/', headers: request.headers, body });
    }
    const token = /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1];
    const clientId = request.headers[SERVICE_HEADERS.clientId.toLowerCase()];
    const call = {
      params,
      query: url.searchParams,
      token,
      clientId: typeof clientId === 'string' ? clientId : '',
      origin: url.origin,
      form: isForm ? await readForm(type, content) : undefined,
      body: isForm ? undefined : readBody(route, content),
      ...(route.access === 'user' && accounts.authenticate(token)),
    };
    // A route that asks for a user has one by now; the others do not look.
    return success(await route.handle(call as SignedInCall));
  }

  function send(response: ServerResponse, { status, body, headers }: Reply): void {
    response.writeHead(status, { 'Content-Type': 'application/json; charset=utf-8', ...headers });
    response.end(body === undefined ? undefined : JSON.stringify(body));
  }

  async function handle(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = new URL(request.url ?? '/', `http://${request.headers.host ?? 'localhost'}`);
    if (url.pathname.startsWith(`${PUBLIC_API_PREFIX}/`)) {
      send(response, await publicApi(request, url));
      return;
    }
    if (!url.pathname.startsWith(`${API_PREFIX}/`)) {
      const file = request.method === 'GET' ? await serveFile(url.pathname) : undefined;
      response.writeHead(file ? 200 : 404, file && { 'Content-Type': file.type }).end(file?.content);
      return;
    }
    const isBusiness = url.pathname.startsWith(`${BUSINESS_API_PREFIX}/`);
    const method = request.method ?? 'GET';
    const fault = faults.take(method, url.pathname.slice(API_PREFIX.length + 1));
    if (fault) await delay(fault.ms);
    const respond = async () => {
      if (fault?.status) throw refusalOf(fault);
      return isBusiness ? business(method, url, request.headers['if-none-match']) : answer(request, url);
    };
    const reply = await respond().catch(isBusiness ? researchFailure : failureReply);
    if (fault?.lost) {
      response.destroy();
      return;
    }
    send(response, reply);
  }

  return createServer((request, response) => {
    if (!isCalledAsLocal(request)) {
      response.writeHead(421).end();
      return;
    }
    handle(request, response).catch((error) => {
      console.error(error);
      response.destroy();
    });
  });
}

const success = (result: unknown): Reply => ({
  status: 200,
  body: { code: 0, message: 'ok', result: result ?? null },
});

function failureReply(error: unknown): Reply {
  if (error instanceof ValidationFailure) {
    return { status: 422, body: { code: 422, message: error.message, detail: error.detail } };
  }
  if (error instanceof ServiceFailure) {
    const { status, code, message, result, headers } = error;
    return { status, body: { code, message, result }, headers };
  }
  console.error(error);
  return { status: 500, body: { code: 500, message: '服务内部错误' } };
}

async function readContent(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    if (size > LARGEST_BODY) throw new ServiceFailure(413, '请求内容过大');
    chunks.push(chunk);
  }
  return Buffer.concat(chunks);
}

async function readForm(type: string, content: Buffer): Promise<FormData> {
  try {
    return await new Response(new Uint8Array(content), { headers: { 'Content-Type': type } }).formData();
  } catch {
    throw new ValidationFailure([{ loc: ['body'], msg: '表单格式错误' }]);
  }
}

function readBody(route: Route, content: Buffer): unknown {
  if (!route.body) return undefined;
  let json: unknown;
  try {
    json = JSON.parse(content.toString('utf8'));
  } catch {
    throw new ValidationFailure([{ loc: ['body'], msg: '不是有效的 JSON' }]);
  }
  const parsed = route.body.safeParse(json);
  if (parsed.success) return parsed.data;
  throw new ValidationFailure(
    parsed.error.issues.map(({ path, message }) => ({ loc: ['body', ...path.map(String)], msg: message })),
  );
}
