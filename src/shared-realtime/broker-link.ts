import type { MqttClient } from 'mqtt';
import { SECOND_MS } from '@/shared-core/clock';

interface BrokerLinkEvents {
  onConnected: () => void;
  onReconnecting: () => void;
  onError: (error: Error) => void;
  onClosed: () => void;
  onMessage: (topic: string, payload: Uint8Array) => void;
}

/** Longer than this nobody waits for the broker's word on a topic: later ones go out meanwhile. */
const ANSWER_TIME_MS = 10 * SECOND_MS;

/** One connection to the broker and the topics it carries. Closed once, it is never opened again. */
export class BrokerLink {
  /** Resolves when the broker has accepted the connection, or when it is clear that it won't. */
  readonly settled: Promise<void>;
  readonly #client: MqttClient;
  /** Asked for and not refused. */
  readonly #topics = new Set<string>();
  #syncing: Promise<void> | null = null;
  #wanted: ReadonlySet<string> = new Set();
  #closed = false;

  constructor(client: MqttClient, events: BrokerLinkEvents) {
    this.#client = client;
    this.settled = new Promise((resolve) => {
      client.once('connect', () => resolve());
      client.once('close', () => resolve());
    });
    client.on('connect', events.onConnected);
    client.on('reconnect', events.onReconnecting);
    client.on('error', (error) => {
      events.onError(error);
      // A refused connection may otherwise stay open without ever being of use.
      if (!client.connected) client.end(true);
    });
    client.on('close', events.onClosed);
    client.on('message', (topic, payload) => {
      if (this.#topics.has(topic)) events.onMessage(topic, payload);
    });
  }

  get connected(): boolean {
    return this.#client.connected;
  }

  /** Ends the connection at once. */
  async close(): Promise<void> {
    this.#closed = true;
    this.#topics.clear();
    await this.#client.endAsync(true).catch(() => {});
  }

  /**
   * Brings the broker's subscriptions in line with the wanted topics. One run at a time, so that no topic is
   * ever asked for twice; a call during a run makes it go round again.
   */
  syncTopics(wanted: ReadonlySet<string>): Promise<void> {
    this.#wanted = wanted;
    this.#syncing ??= this.#syncUntilSettled().finally(() => {
      this.#syncing = null;
    });
    return this.#syncing;
  }

  async #syncUntilSettled(): Promise<void> {
    for (let done: ReadonlySet<string> | null = null; done !== this.#wanted; ) {
      done = this.#wanted;
      await this.#unsubscribe([...this.#topics].filter((topic) => !this.#wanted.has(topic)));
      await this.#subscribe([...this.#wanted].filter((topic) => !this.#topics.has(topic)));
    }
  }

  async #subscribe(topics: string[]): Promise<void> {
    if (topics.length === 0 || !this.connected) return;
    for (const topic of topics) this.#topics.add(topic);
    await answered((resolve) => {
      this.#client.subscribe(topics, { qos: 0 }, (error, _requests, answer) => {
        if (error) {
          // Without an answer all are lost; with one, each topic has its own return code.
          const refused = topics.filter(
            (_, i) => ((answer?.granted?.[i] as number | undefined) ?? 128) >= 128,
          );
          for (const topic of refused) this.#topics.delete(topic);
          if (!this.#closed) console.error('[MQTT] 订阅主题失败', refused, error.message);
        }
        resolve();
      });
    });
  }

  async #unsubscribe(topics: string[]): Promise<void> {
    if (topics.length === 0) return;
    for (const topic of topics) this.#topics.delete(topic);
    if (!this.connected) return;
    await answered((resolve) => {
      this.#client.unsubscribe(topics, (error) => {
        if (error && !this.#closed) console.error('[MQTT] 取消主题订阅失败', topics, error.message);
        resolve();
      });
    });
  }
}

function answered(ask: (resolve: () => void) => void): Promise<void> {
  return new Promise((resolve) => {
    const timer = setTimeout(resolve, ANSWER_TIME_MS);
    ask(() => {
      clearTimeout(timer);
      resolve();
    });
  });
}
