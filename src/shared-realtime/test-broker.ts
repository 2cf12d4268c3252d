// biome-ignore-all lint/style/noRestrictedImports: runs in tests alone
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Aedes } from 'aedes';
import { vi } from 'vitest';
import { createWebSocketStream, WebSocketServer } from 'ws';

/** For tests: a real broker on loopback that can be stopped and started again on its port. */
export class TestBroker {
  port = 0;

  get url() {
    return `ws://127.0.0.1:${this.port}/mqtt`;
  }

  /** Every topic as often as it was subscribed since the start. */
  asked: string[] = [];
  refuse = (_topic: string) => false;
  #aedes!: Aedes;
  #http!: Server;
  #sockets!: WebSocketServer;

  get clientCount() {
    return this.#aedes.connectedClients;
  }

  async start() {
    this.asked = [];
    this.#aedes = await Aedes.createBroker({
      authorizeSubscribe: (_client, subscription, done) => {
        done(null, this.refuse(subscription.topic) ? null : subscription);
      },
    });
    this.#aedes.on('subscribe', (subscriptions) => {
      this.asked.push(...subscriptions.map(({ topic }) => topic));
    });
    this.#http = createServer();
    this.#sockets = new WebSocketServer({ server: this.#http, path: '/mqtt' });
    this.#sockets.on('connection', (socket, request) => {
      const stream = createWebSocketStream(socket);
      stream.on('error', () => {});
      this.#aedes.handle(stream, request);
    });
    await new Promise<void>((resolve) => this.#http.listen(this.port, '127.0.0.1', resolve));
    this.port = (this.#http.address() as AddressInfo).port;
  }

  async stop() {
    for (const socket of this.#sockets.clients) socket.terminate();
    await new Promise<void>((resolve) => this.#aedes.close(resolve));
    this.#http.closeAllConnections();
    await new Promise((resolve) => this.#http.close(resolve));
  }

  publish(topic: string, content: unknown, pack = (text: string): string | Buffer => text) {
    const packet = { cmd: 'publish', qos: 0, dup: false, retain: false, topic } as const;
    return new Promise<void>((resolve, reject) =>
      this.#aedes.publish({ ...packet, payload: pack(JSON.stringify(content)) }, (error) =>
        error ? reject(error) : resolve(),
      ),
    );
  }
}

/** Waits for something that a busy machine may take long to do. */
export const eventually = (check: () => void) => vi.waitFor(check, { timeout: 4_000, interval: 5 });
