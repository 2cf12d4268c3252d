import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { Aedes, type AedesPublishPacket, type AuthenticateError, type Client } from 'aedes';
import { createWebSocketStream, WebSocketServer } from 'ws';
import { layoutsChangedTopic } from '@/http/workspace/workspace-contract';
import { HOUR_MS } from '@/shared-core/clock';
import type { Look } from '../market-view';
import { openStream, type Stream } from './streams';
import { isLayoutsTopic, readTopic } from './topics';

/** A new subscriber hears the state of things once it knows that it is subscribed. */
const FIRST_MESSAGE_DELAY_MS = 100;

/** Nobody hears of whole days at once when the market is moved on. */
const LONGEST_STORY_MS = 12 * HOUR_MS;

/** A topic that somebody listens to. */
interface Feed {
  readonly listeners: Set<Client>;
  readonly timer: NodeJS.Timeout;
}

/** Whom a broker serves, and with what. */
export interface BrokerAudience {
  openTopic(look: Look, topic: string): Stream | undefined;
  /** Topics without a stream, on which the service speaks by itself. */
  isNotice?(topic: string): boolean;
  encode(content: unknown): string | Buffer;
  /** Without it everybody may listen. */
  admits?(password: string): boolean;
}

/** The terminals. */
export const TERMINALS: BrokerAudience = {
  openTopic(look, topic) {
    const request = readTopic(topic);
    return request && openStream(look(), request);
  },
  isNotice: isLayoutsTopic,
  encode: (content) => JSON.stringify(content),
};

/** MQTT's code for a wrong user name or password. */
const BAD_CREDENTIALS = 4;

/** The live side of the service: it works only for topics that somebody listens to. */
export class LiveBroker {
  readonly #look: Look;
  readonly #audience: BrokerAudience;
  readonly #broker: Aedes;
  readonly #sockets: WebSocketServer;
  readonly #passwords = new Map<Client, string>();
  readonly #feeds = new Map<string, Feed>();
  #awayUntil = 0;

  static async start(look: Look, audience: BrokerAudience): Promise<LiveBroker> {
    const canOpen = (topic: string) =>
      audience.isNotice?.(topic) || audience.openTopic(look, topic) !== undefined;
    const broker = await Aedes.createBroker({
      authorizePublish: (_client, _packet, done) => done(new Error('Only the service publishes')),
      authorizeSubscribe: (_client, subscription, done) =>
        done(null, canOpen(subscription.topic) ? subscription : null),
    });
    return new LiveBroker(look, audience, broker);
  }

  private constructor(look: Look, audience: BrokerAudience, broker: Aedes) {
    this.#look = look;
    this.#audience = audience;
    this.#broker = broker;
    this.#sockets = new WebSocketServer({
      noServer: true,
      verifyClient: () => performance.now() >= this.#awayUntil,
    });
    broker.authenticate = (client, _username, password, done) => {
      const text = password?.toString() ?? '';
      if (audience.admits && !audience.admits(text)) {
        done(
          Object.assign(new Error('Wrong password'), { returnCode: BAD_CREDENTIALS }) as AuthenticateError,
          false,
        );
        return;
      }
      this.#passwords.set(client, text);
      done(null, true);
    };
    this.#sockets.on('connection', (socket, request) => {
      const stream = createWebSocketStream(socket);
      // A lost line ends the client; there is nobody left to tell.
      stream.on('error', () => {});
      broker.handle(stream, request);
    });
    broker.on('subscribe', (subscriptions, client) => {
      const granted = subscriptions.filter(({ qos }) => (qos as number) < 128);
      for (const { topic } of granted) this.#addListener(topic, client);
    });
    broker.on('unsubscribe', (topics, client) => {
      for (const topic of topics) this.#removeListener(topic, client);
    });
    broker.on('clientDisconnect', (client) => {
      this.#passwords.delete(client);
      for (const topic of [...this.#feeds.keys()]) this.#removeListener(topic, client);
    });
  }

  /** Takes a WebSocket connection that was made for this broker. */
  accept(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    this.#sockets.handleUpgrade(request, socket, head, (opened) =>
      this.#sockets.emit('connection', opened, request),
    );
  }

  /** Ends the connections that were opened with a password. */
  dismiss(password: string): void {
    for (const [client, given] of this.#passwords) if (given === password) client.close();
  }

  /** Tells a user's devices that the stored layouts changed, and which of them did it. */
  announceLayouts(userId: number, sourceClientId: string): void {
    this.#publish(layoutsChangedTopic(userId), { sourceClientId });
  }

  /** Breaks all links and takes no new ones for a while. */
  cut(ms: number): void {
    this.#awayUntil = performance.now() + ms;
    for (const socket of this.#sockets.clients) socket.terminate();
  }

  async close(): Promise<void> {
    for (const { timer } of this.#feeds.values()) clearInterval(timer);
    this.#feeds.clear();
    for (const socket of this.#sockets.clients) socket.terminate();
    await new Promise<void>((resolve) => this.#broker.close(resolve));
  }

  #publish(topic: string, content: unknown): void {
    this.#broker.publish(this.#packetOf(topic, content), () => {});
  }

  #packetOf(topic: string, content: unknown): AedesPublishPacket {
    const payload = this.#audience.encode(content);
    return { cmd: 'publish', qos: 0, dup: false, retain: false, topic, payload } as AedesPublishPacket;
  }

  #addListener(topic: string, client: Client): void {
    const stream = this.#audience.openTopic(this.#look, topic);
    if (!stream) return;
    const feed = this.#feeds.get(topic) ?? this.#startFeed(topic, stream);
    feed.listeners.add(client);
    setTimeout(() => {
      const view = this.#look();
      const state = feed.listeners.has(client)
        ? this.#audience.openTopic(this.#look, topic)?.read(view, view.at)
        : undefined;
      if (state) client.publish(this.#packetOf(topic, state), () => {});
    }, FIRST_MESSAGE_DELAY_MS);
  }

  #startFeed(topic: string, stream: Stream): Feed {
    let since = this.#look().at;
    const timer = setInterval(() => {
      const view = this.#look();
      const message = stream.read(view, Math.max(since, view.at - LONGEST_STORY_MS));
      since = view.at;
      if (message) this.#publish(topic, message);
    }, stream.intervalMs);
    const feed = { listeners: new Set<Client>(), timer };
    this.#feeds.set(topic, feed);
    return feed;
  }

  #removeListener(topic: string, client: Client): void {
    const feed = this.#feeds.get(topic);
    if (!feed?.listeners.delete(client) || feed.listeners.size > 0) return;
    clearInterval(feed.timer);
    this.#feeds.delete(topic);
  }
}
