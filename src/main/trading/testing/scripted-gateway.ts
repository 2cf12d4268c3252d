import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { vi } from 'vitest';
import { type WebSocket, WebSocketServer } from 'ws';
import type { GatewayData } from '@/gateway-protocol/message';
import type { GatewayIncomingType, GatewayRequestType } from '@/gateway-protocol/message-types';

interface Request {
  readonly type: GatewayRequestType;
  readonly req_id: string;
  readonly data: GatewayData;
}

type Answer = GatewayData | ((request: Request) => void);

export type ScriptedGateway = Awaited<ReturnType<typeof startScriptedGateway>>;

/**
 * A gateway that answers as the test says: a record is the data of the acknowledgement, a function does what it
 * likes. Whatever the test says nothing about stays unanswered.
 */
export async function startScriptedGateway(
  answers: Partial<Record<GatewayRequestType, Answer>> = {},
  port = 0,
) {
  const server = new WebSocketServer({ host: '127.0.0.1', port });
  await once(server, 'listening');
  const requests: Request[] = [];
  const addresses: string[] = [];
  let client: WebSocket | undefined;

  const push = (type: GatewayIncomingType, data: GatewayData, req_id = '') =>
    client?.send(JSON.stringify({ type, req_id, data }));

  server.on('connection', (socket, { url = '' }) => {
    client = socket;
    addresses.push(url);
    socket.on('message', (text) => {
      const request = JSON.parse(text.toString()) as Request;
      requests.push(request);
      const answer = answers[request.type];
      if (typeof answer === 'function') answer(request);
      else if (answer) push(`${request.type}.ack`, answer, request.req_id);
    });
  });

  return {
    port: (server.address() as AddressInfo).port,
    /** The path and query of every connection. */
    addresses,
    requests,
    answers,
    push,
    count: (type: GatewayRequestType) => requests.filter((request) => request.type === type).length,
    last: (type: GatewayRequestType) => requests.findLast((request) => request.type === type),
    /** The link breaks without a word. */
    cutLink: () => client?.terminate(),
    close() {
      for (const socket of server.clients) socket.terminate();
      server.close();
    },
  };
}

const nextTurn = setImmediate;

/** Lets the sockets work while the faked clock runs, until the condition holds. */
export async function until(condition: () => unknown): Promise<void> {
  for (let turn = 0; turn < 20_000; turn += 1) {
    if (condition()) return;
    await new Promise((resolve) => nextTurn(resolve));
    vi.advanceTimersByTime(5);
  }
  throw new Error(`It never came to this: ${condition}`);
}

/** Timers and dates are the test's; sockets live in real time. */
export function fakeClock(): void {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
}
