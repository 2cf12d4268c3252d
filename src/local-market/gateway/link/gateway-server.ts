import { timingSafeEqual } from 'node:crypto';
import { once } from 'node:events';
import type { IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type WebSocket, WebSocketServer } from 'ws';

const LARGEST_MESSAGE = 1 << 20;

/** One path is the terminal's; over the other one, tests and developers say how the gateway shall behave. */
const CONTROL_PATH = '/control';

export interface ServerOptions {
  readonly host: string;
  readonly port: number;
  readonly token: string;
  readonly onClient: (socket: WebSocket) => void;
  readonly onControl: (socket: WebSocket) => void;
}

export interface GatewayServer {
  readonly port: number;
  close(): Promise<void>;
}

/** Listens for whoever knows the token. The terminal has the gateway to itself: a second one is turned away. */
export async function startServer(options: ServerOptions): Promise<GatewayServer> {
  let client: WebSocket | undefined;
  const server = new WebSocketServer({
    host: options.host,
    port: options.port,
    maxPayload: LARGEST_MESSAGE,
    verifyClient: ({ req }, answer) => {
      const { pathname, searchParams } = addressOf(req);
      if (!isSameText(searchParams.get('token') ?? '', options.token)) answer(false, 401, 'Wrong token');
      else if (pathname !== CONTROL_PATH && client) answer(false, 503, 'Another client is connected');
      else answer(true);
    },
  });
  server.on('connection', (socket, request) => {
    socket.on('error', (error) => console.error(`The link failed: ${error.message}`));
    if (addressOf(request).pathname === CONTROL_PATH) {
      options.onControl(socket);
      return;
    }
    client = socket;
    socket.once('close', () => {
      client = undefined;
    });
    options.onClient(socket);
  });
  await once(server, 'listening');
  return {
    port: (server.address() as AddressInfo).port,
    async close() {
      for (const socket of server.clients) socket.terminate();
      await new Promise((resolve) => server.close(resolve));
    },
  };
}

function addressOf({ url = '' }: IncomingMessage) {
  const [pathname, query] = url.split('?', 2);
  return { pathname, searchParams: new URLSearchParams(query) };
}

function isSameText(given: string, expected: string): boolean {
  const [one, other] = [Buffer.from(given), Buffer.from(expected)];
  return one.length === other.length && timingSafeEqual(one, other);
}
