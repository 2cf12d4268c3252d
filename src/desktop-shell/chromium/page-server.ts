import { extname, join, normalize, sep } from 'node:path';
import type { HeaderEntry, PausedRequest } from './devtools';
import { createPageFiles } from './page-files';

/** A command of the protocol that answers a paused request. */
export interface RequestAnswer {
  readonly method:
    | 'Fetch.fulfillRequest'
    | 'Fetch.continueRequest'
    | 'Fetch.continueResponse'
    | 'Fetch.failRequest';
  readonly params: object;
}

export interface PageServerOptions {
  /** Origin of the app's own pages. */
  readonly origin: string;
  /** Null in development: another server has the pages. */
  readonly rendererDir: string | null;
  readonly serviceOrigins: readonly string[];
  readonly contentPolicy?: ((html: string) => string) | undefined;
  /** The frame is a window of the app, as opposed to a frame inside a page. */
  isWindow(frameId: string): boolean;
  /** Answers a synchronous request of a window's page. */
  answerSync(frameId: string, call: string): Promise<string>;
  /** A window's page was about to lead away from the app. */
  onLeadAway(frameId: string, url: string): void;
}

const SHELL_PATH = '/__shell/';
export const SYNC_PATH = `${SHELL_PATH}call`;
/** Pages without the bridge live apart from the app's own. */
const PLAIN_ORIGIN = 'https://plain.quorvane-tarvik.invalid';

const CONTENT_TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.md': 'text/markdown; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.ttf': 'font/ttf',
  '.wasm': 'application/wasm',
  '.mp3': 'audio/mpeg',
  '.wav': 'audio/wav',
  '.ogg': 'audio/ogg',
  '.mp4': 'video/mp4',
  '.webm': 'video/webm',
  '.pdf': 'application/pdf',
};

export type PageServer = ReturnType<typeof createPageServer>;

/** Answers what the pages ask of the private origin, and opens the services to them. */
export function createPageServer(options: PageServerOptions) {
  const { origin, rendererDir } = options;
  const files = rendererDir === null ? null : createPageFiles(rendererDir);
  const madePages = new Map<string, string>();
  let published = 0;

  /** The app's entry page and the pages that the main process made; nothing else may fill a window. */
  function isOwnPage(url: string): boolean {
    if (!URL.canParse(url)) return false;
    const { origin: pageOrigin, pathname } = new URL(url);
    return (
      madePages.has(pageOrigin + pathname) ||
      (pageOrigin === origin && (pathname === '/' || pathname === '/index.html'))
    );
  }

  async function answer(paused: PausedRequest): Promise<RequestAnswer> {
    const { requestId, frameId, request, resourceType } = paused;
    const url = new URL(request.url);
    const isResponse = paused.responseStatusCode !== undefined || paused.responseErrorReason !== undefined;
    if (isResponse) return openedResponse(paused);

    if (resourceType === 'Document' && options.isWindow(frameId) && !isOwnPage(request.url)) {
      options.onLeadAway(frameId, request.url);
      return { method: 'Fetch.failRequest', params: { requestId, errorReason: 'Aborted' } };
    }
    const made = madePages.get(url.origin + url.pathname);
    if (made !== undefined) return fulfilled(requestId, 200, 'text/html; charset=utf-8', Buffer.from(made));
    if (url.origin === origin && url.pathname === SYNC_PATH) {
      // A document may call before the browser has told of it: the origin says whose it is, and no page can forge it.
      const isOwnCall = options.isWindow(frameId) && headerOf(request.headers, 'origin') === origin;
      if (!isOwnCall || request.method !== 'POST') return fulfilled(requestId, 403);
      const reply = await options.answerSync(frameId, request.postData ?? '');
      return fulfilled(requestId, 200, 'application/json; charset=utf-8', Buffer.from(reply));
    }
    if (url.origin === origin && rendererDir !== null) return packagedFile(requestId, url.pathname);
    if (request.method === 'OPTIONS' && isServiceCall(paused)) {
      return {
        method: 'Fetch.fulfillRequest',
        params: { requestId, responseCode: 204, responseHeaders: preflightHeaders(request.headers) },
      };
    }
    return { method: 'Fetch.continueRequest', params: { requestId } };
  }

  async function packagedFile(requestId: string, pathname: string): Promise<RequestAnswer> {
    const path = packagedPath(pathname, rendererDir!);
    try {
      if (path === null) return fulfilled(requestId, 404);
      const extension = extname(path).toLowerCase();
      const content = await files!.read(path);
      const policy = extension === '.html' && options.contentPolicy?.(content.toString());
      return fulfilled(
        requestId,
        200,
        CONTENT_TYPES[extension] ?? 'application/octet-stream',
        content,
        policy ? [{ name: 'Content-Security-Policy', value: policy }] : [],
      );
    } catch {
      return fulfilled(requestId, 404);
    }
  }

  function isServiceCall({ request }: PausedRequest): boolean {
    return (
      options.serviceOrigins.includes(new URL(request.url).origin) &&
      headerOf(request.headers, 'origin') === origin
    );
  }

  function preflightHeaders(asked: Record<string, string>): HeaderEntry[] {
    return [
      ...allowedOrigin(),
      {
        name: 'Access-Control-Allow-Methods',
        value: headerOf(asked, 'access-control-request-method') ?? 'GET',
      },
      {
        name: 'Access-Control-Allow-Headers',
        value: headerOf(asked, 'access-control-request-headers') ?? '',
      },
      { name: 'Access-Control-Allow-Private-Network', value: 'true' },
      { name: 'Access-Control-Max-Age', value: '600' },
    ];
  }

  /** Real services know nothing of the app's private origin: the shell speaks for them. */
  function openedResponse(paused: PausedRequest): RequestAnswer {
    const { requestId, responseStatusCode, responseHeaders = [] } = paused;
    if (responseStatusCode === undefined || !isServiceCall(paused)) {
      return { method: 'Fetch.continueResponse', params: { requestId } };
    }
    const kept = responseHeaders.filter(({ name }) => !name.toLowerCase().startsWith('access-control-'));
    const names = [...new Set(kept.map(({ name }) => name))].join(', ');
    return {
      method: 'Fetch.continueResponse',
      params: {
        requestId,
        responseCode: responseStatusCode,
        // The browser refuses a status of the service's own without words, and HTTP/2 brings none.
        responsePhrase: paused.responseStatusText || 'Answer',
        responseHeaders: [
          ...kept,
          ...allowedOrigin(),
          { name: 'Access-Control-Expose-Headers', value: names },
        ],
      },
    };
  }

  const allowedOrigin = (): HeaderEntry[] => [
    { name: 'Access-Control-Allow-Origin', value: origin },
    { name: 'Access-Control-Allow-Credentials', value: 'true' },
  ];

  return {
    answer,
    isOwnPage,
    keepFiles: async () => files?.keep(),
    /** What the browser has to hold back for `answer`. */
    patterns: [
      { urlPattern: `${PLAIN_ORIGIN}/*` },
      { urlPattern: rendererDir === null ? `${origin}${SHELL_PATH}*` : `${origin}/*` },
      { urlPattern: '*', resourceType: 'Document' },
      ...options.serviceOrigins.flatMap((service) => [
        { urlPattern: `${service}/*`, requestStage: 'Request' },
        { urlPattern: `${service}/*`, requestStage: 'Response' },
      ]),
    ],
    routeAddress: (route: string) => `${origin}/${rendererDir === null ? '' : 'index.html'}#${route}`,
    isOwnOrigin: (other: string) => other === origin,
    /** Gives a made page an address until `drop` is called with it. */
    publish(html: string, bridge: boolean): string {
      published += 1;
      const address = `${bridge ? origin : PLAIN_ORIGIN}${SHELL_PATH}page/${published}`;
      madePages.set(address, html);
      return address;
    },
    drop: (address: string) => void madePages.delete(address),
  };
}

/** Null for a path that leaves the folder or cannot be read. */
function packagedPath(pathname: string, folder: string): string | null {
  let decoded: string;
  try {
    decoded = decodeURIComponent(pathname);
  } catch {
    return null;
  }
  if (decoded.includes('\0')) return null;
  const root = normalize(folder + sep);
  const path = join(root, decoded === '/' ? 'index.html' : decoded);
  return path.startsWith(root) ? path : null;
}

function fulfilled(
  requestId: string,
  responseCode: number,
  type = 'text/plain',
  body?: Buffer,
  headers: readonly HeaderEntry[] = [],
): RequestAnswer {
  return {
    method: 'Fetch.fulfillRequest',
    params: {
      requestId,
      responseCode,
      responseHeaders: [{ name: 'Content-Type', value: type }, ...headers],
      body: body?.toString('base64'),
    },
  };
}

function headerOf(headers: Record<string, string>, name: string): string | undefined {
  const entry = Object.entries(headers).find(([key]) => key.toLowerCase() === name);
  return entry?.[1];
}
