import type { Server } from 'node:http';
import { Aedes, type AedesPublishPacket, type Client } from 'aedes';
import { createWebSocketStream, WebSocketServer } from 'ws';
import { BROKER_PATH } from '@/http/live/live-contract';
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

const packetOf = (topic: string, content: unknown) =>
  ({ cmd: 'publish', qos: 0, dup: false, retain: false, topic, payload: JSON.stringify(content) }) as const;

/** The live side of the service: it works only for topics that somebody listens to. */
export class LiveBroker {
  readonly #look: Look;
  readonly #broker: Aedes;
  readonly #sockets: WebSocketServer;
  readonly #feeds = new Map<string, Feed>();
  #awayUntil = 0;

  /** Answers WebSocket connections at the server's "/mqtt". */
  static async start(server: Server, look: Look): Promise<LiveBroker> {
    const canOpen = (topic: string) => isLayoutsTopic(topic) || openTopic(look, topic) !== undefined;
    const broker = await Aedes.createBroker({
      authorizePublish: (_client, _packet, done) => done(new Error('Only the service publishes')),
      authorizeSubscribe: (_client, subscription, done) =>
        done(null, canOpen(subscription.topic) ? subscription : null),
    });
    return new LiveBroker(server, look, broker);
  }

  private constructor(server: Server, look: Look, broker: Aedes) {
    this.#look = look;
    this.#broker = broker;
    this.#sockets = new WebSocketServer({
      server,
      path: BROKER_PATH,
      verifyClient: () => performance.now() >= this.#awayUntil,
    });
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
      for (const topic of [...this.#feeds.keys()]) this.#removeListener(topic, client);
    });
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
    this.#broker.publish(packetOf(topic, content) as AedesPublishPacket, () => {});
  }

  #addListener(topic: string, client: Client): void {
    const stream = openTopic(this.#look, topic);
    if (!stream) return;
    const feed = this.#feeds.get(topic) ?? this.#startFeed(topic, stream);
    feed.listeners.add(client);
    setTimeout(() => {
      const view = this.#look();
      const state = feed.listeners.has(client)
        ? openTopic(this.#look, topic)?.read(view, view.at)
        : undefined;
      if (state) client.publish(packetOf(topic, state), () => {});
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

function openTopic(look: Look, topic: string): Stream | undefined {
  const request = readTopic(topic);
  return request && openStream(look(), request);
}
