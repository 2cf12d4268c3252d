import type { Readable, Writable } from 'node:stream';

/** Cuts a stream into its NUL-terminated messages. */
export function createMessageReader(onMessage: (text: string) => void): (chunk: Buffer) => void {
  let pending: Buffer[] = [];
  return (chunk) => {
    let from = 0;
    for (let end = chunk.indexOf(0); end >= 0; end = chunk.indexOf(0, from)) {
      const tail = chunk.subarray(from, end);
      const message = pending.length ? Buffer.concat([...pending, tail]) : tail;
      pending = [];
      from = end + 1;
      onMessage(message.toString('utf8'));
    }
    if (from < chunk.length) pending.push(chunk.subarray(from));
  };
}

export interface WindowPlacement {
  left: number;
  top: number;
  width: number;
  height: number;
  windowState: 'normal' | 'minimized' | 'maximized' | 'fullscreen';
}

export interface HeaderEntry {
  name: string;
  value: string;
}

export interface PausedRequest {
  requestId: string;
  frameId: string;
  resourceType: string;
  request: { url: string; method: string; headers: Record<string, string>; postData?: string };
  responseErrorReason?: string;
  responseStatusCode?: number;
  responseStatusText?: string;
  responseHeaders?: HeaderEntry[];
}

interface TargetInfo {
  targetId: string;
  type: string;
  url: string;
}

/** The events that the shell reacts to. */
export type DevToolsEvent = { sessionId?: string } & (
  | {
      method: 'Target.attachedToTarget';
      params: { sessionId: string; targetInfo: TargetInfo };
    }
  | { method: 'Target.detachedFromTarget'; params: { sessionId: string } }
  | { method: 'Fetch.requestPaused'; params: PausedRequest }
  | { method: 'Inspector.targetCrashed'; params: object }
  | { method: 'Runtime.bindingCalled'; params: { name: string; payload: string; executionContextId: number } }
  | {
      method: 'Runtime.executionContextCreated';
      params: { context: { id: number; origin: string; auxData: { frameId?: string; isDefault?: boolean } } };
    }
  | { method: 'Runtime.executionContextsCleared'; params: object }
  | { method: 'Page.loadEventFired'; params: object }
  | { method: 'Page.frameNavigated'; params: { frame: PageFrame } }
  | { method: 'Page.navigatedWithinDocument'; params: { frameId: string; url: string } }
  | {
      method: 'Page.javascriptDialogOpening';
      params: { type: string };
    }
);

export interface PageFrame {
  id: string;
  parentId?: string;
  url: string;
  urlFragment?: string;
  unreachableUrl?: string;
}

export interface DevTools {
  /** Fails with the browser's message, and when the browser has gone. */
  send<Result = unknown>(method: string, params?: object, sessionId?: string): Promise<Result>;
}

interface Reply {
  id: number;
  result?: unknown;
  error?: { message: string };
}

/** Speaks the DevTools protocol over the browser's two pipes. */
export function connectDevTools(
  toBrowser: Writable,
  fromBrowser: Readable,
  onEvent: (event: DevToolsEvent) => void,
): DevTools {
  const pending = new Map<
    number,
    { method: string; resolve(result: never): void; reject(error: Error): void }
  >();
  let lastId = 0;
  let closed = false;

  const close = () => {
    closed = true;
    for (const { method, reject } of pending.values()) reject(new Error(`${method}: the browser has gone`));
    pending.clear();
  };
  fromBrowser.on(
    'data',
    createMessageReader((text) => {
      const message = JSON.parse(text) as Reply | DevToolsEvent;
      if (!('id' in message)) return onEvent(message);
      const request = pending.get(message.id);
      pending.delete(message.id);
      if (message.error) request?.reject(new Error(`${request.method}: ${message.error.message}`));
      else request?.resolve(message.result as never);
    }),
  );
  fromBrowser.on('close', close);
  fromBrowser.on('error', close);
  toBrowser.on('error', close);

  return {
    send(method, params = {}, sessionId) {
      if (closed) return Promise.reject(new Error(`${method}: the browser has gone`));
      return new Promise((resolve, reject) => {
        lastId += 1;
        pending.set(lastId, { method, resolve, reject });
        toBrowser.write(`${JSON.stringify({ id: lastId, method, params, sessionId })}\0`);
      });
    },
  };
}
