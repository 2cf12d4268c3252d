import WebSocket from 'ws';

export interface SocketClose {
  readonly code: number;
  readonly reason: string;
  readonly wasClean: boolean;
}

/** What the gateway connection needs of a WebSocket. */
export interface GatewaySocket {
  readonly readyState: number;
  onopen: (() => void) | null;
  onmessage: ((event: { readonly data: string }) => void) | null;
  onerror: ((error: Error) => void) | null;
  /** Called once, also after an attempt to open that has failed. */
  onclose: ((event: SocketClose) => void) | null;
  onpong: (() => void) | null;
  send(text: string): void;
  /** Answered by the other side's socket itself, with a pong. */
  ping(): void;
  close(): void;
}

/** A gateway that hangs takes connections, and then says nothing. */
const LONGEST_HANDSHAKE_MS = 25_000;
const CLEAN_CODES: readonly number[] = [1000, 1001];

export function createNodeWebSocket(url: string): GatewaySocket {
  const client = new WebSocket(url, {
    perMessageDeflate: false,
    handshakeTimeout: LONGEST_HANDSHAKE_MS,
    // Half a character at the end of a broker's words is no reason to close the link: one letter is lost, not the day.
    skipUTF8Validation: true,
  });
  const socket: GatewaySocket = {
    get readyState() {
      return client.readyState;
    },
    onopen: null,
    onmessage: null,
    onerror: null,
    onclose: null,
    onpong: null,
    send: (text) => client.send(text),
    ping: () => client.ping(),
    close: () => client.close(),
  };
  client.on('open', () => socket.onopen?.());
  client.on('message', (data) => socket.onmessage?.({ data: data.toString() }));
  client.on('pong', () => socket.onpong?.());
  client.on('error', (error) => socket.onerror?.(error));
  client.on('close', (code, reason) => {
    socket.onclose?.({ code, reason: reason.toString(), wasClean: CLEAN_CODES.includes(code) });
  });
  return socket;
}
