import type { IClientOptions, MqttClient } from 'mqtt';
import { type DataSource, STREAM_TOPIC_PREFIX } from '@/http/live/live-contract';
import { Listeners } from '@/shared-core/listeners';
import { BrokerLink } from './broker-link';
import { decodeRealtimePayloadText, parseJson, parseRealtimePayload, type RealtimeMessage } from './payload';
import type { SubscriptionFilter } from './subscription-filter';
import { buildRealtimeMqttTopic } from './topics';

/** The delivery tier of each source; a source without one has no topic. */
export type StreamProfiles = Readonly<Partial<Record<DataSource, string>>>;

interface RealtimeAuthorization {
  password?: string;
  profiles: StreamProfiles;
}

export interface RealtimeMqttConfig {
  /** Empty: there is no live data. */
  brokerUrl: string;
  topicPrefix: string;
  clientIdPrefix: string;
  reconnectPeriod: number;
  connectTimeout: number;
  /** seconds */
  keepalive: number;
  /** Asked before every connection; nothing means that there must be none now. */
  authorize?: () => Promise<RealtimeAuthorization | null | undefined>;
}

export const DEFAULT_REALTIME_MQTT_CONFIG: RealtimeMqttConfig = {
  brokerUrl: '',
  topicPrefix: STREAM_TOPIC_PREFIX,
  clientIdPrefix: 'quorvane',
  reconnectPeriod: 3_000,
  connectTimeout: 10_000,
  keepalive: 30,
};

const MAX_RECONNECT_DELAY_MS = 60_000;

export const ConnectionState = {
  DISCONNECTED: 'disconnected',
  CONNECTING: 'connecting',
  CONNECTED: 'connected',
  RECONNECTING: 'reconnecting',
} as const;
export type ConnectionState = (typeof ConnectionState)[keyof typeof ConnectionState];

interface RawMessage {
  topic: string;
  rawText: string;
  /** undefined when the text is no JSON */
  data: unknown;
}

export type MessageListener = (message: RealtimeMessage) => void;
export type RawTopicListener = (message: RawMessage) => void;
export type Unsubscribe = () => void;

interface Subscription {
  source: DataSource;
  filter: SubscriptionFilter | undefined;
}

/** One connection of a window to the live-data broker, shared by all who subscribe through it. */
export class RealtimeMqttClient {
  readonly #config: RealtimeMqttConfig;
  readonly #subscriptions = new Set<Subscription>();
  readonly #rawListeners = new Map<string, Set<RawTopicListener>>();
  readonly #messageListeners = new Listeners<RealtimeMessage>();
  readonly #linkListeners = new Listeners<void>();
  readonly #lossListeners = new Listeners<void>();
  #profiles: StreamProfiles = {};
  #link: BrokerLink | null = null;
  #attempt: Promise<void> | null = null;
  /** Raised whenever what is under way no longer counts. */
  #epoch = 0;
  #reconnectTimer: ReturnType<typeof setTimeout> | undefined;
  #failures = 0;
  #stopped = false;
  #state: ConnectionState = ConnectionState.DISCONNECTED;

  constructor(config: RealtimeMqttConfig) {
    this.#config = config;
  }

  get connectionState(): ConnectionState {
    return this.#state;
  }

  async connect(): Promise<void> {
    this.#stopped = false;
    await this.#ensureConnected();
  }

  /** Starts over with the topics that the user now signed in may have. */
  async refreshAuthorization(): Promise<void> {
    this.#abandonLink();
    this.#profiles = {};
    await this.#ensureConnected();
  }

  async subscribe(source: DataSource, filter?: SubscriptionFilter): Promise<Unsubscribe | null> {
    if (!this.#config.brokerUrl) return null;
    const subscription = { source, filter };
    this.#subscriptions.add(subscription);
    await this.#ensureConnected();
    if (!this.#subscriptions.has(subscription)) return null;
    await this.#syncTopics();
    return () => {
      if (this.#subscriptions.delete(subscription)) void this.#syncTopics();
    };
  }

  /** Gives the messages of all subscriptions to the listener. */
  onMessage(listener: MessageListener): Unsubscribe {
    return this.#messageListeners.add(listener);
  }

  /** Calls back whenever a new connection has all its topics: what was sent before that is missing. */
  onLinked(listener: () => void): Unsubscribe {
    return this.#linkListeners.add(listener);
  }

  /** Calls back when a connection is lost, and whenever none came about. */
  onLinkLost(listener: () => void): Unsubscribe {
    return this.#lossListeners.add(listener);
  }

  async subscribeRawTopic(topic: string, listener: RawTopicListener): Promise<Unsubscribe | null> {
    if (!this.#config.brokerUrl) return null;
    const listeners = this.#rawListeners.get(topic) ?? new Set();
    this.#rawListeners.set(topic, listeners.add(listener));
    await this.#ensureConnected();
    await this.#syncTopics();
    return () => void this.unsubscribeRawTopic(topic, listener);
  }

  async unsubscribeRawTopic(topic: string, listener: RawTopicListener): Promise<void> {
    const listeners = this.#rawListeners.get(topic);
    if (!listeners?.delete(listener) || listeners.size > 0) return;
    this.#rawListeners.delete(topic);
    await this.#syncTopics();
  }

  /** For good: its owner makes a new client when one is needed again. */
  async destroy(): Promise<void> {
    this.#stopped = true;
    this.#subscriptions.clear();
    this.#rawListeners.clear();
    this.#messageListeners.clear();
    this.#linkListeners.clear();
    this.#lossListeners.clear();
    await this.#abandonLink();
  }

  #abandonLink(): Promise<void> | undefined {
    this.#epoch += 1;
    this.#attempt = null;
    this.#forgetReconnect();
    const link = this.#link;
    this.#link = null;
    this.#state = ConnectionState.DISCONNECTED;
    return link?.close();
  }

  /** Callers share one attempt; it ends when the connection stands or has failed, and never rejects. */
  async #ensureConnected(): Promise<void> {
    if (this.#stopped || !this.#config.brokerUrl || this.#link?.connected) return;
    if (!this.#attempt) {
      const attempt = this.#openLink(this.#epoch).finally(() => {
        if (this.#attempt === attempt) this.#attempt = null;
      });
      this.#attempt = attempt;
    }
    await this.#attempt;
  }

  async #openLink(epoch: number): Promise<void> {
    this.#state = ConnectionState.CONNECTING;

    const authorization = await Promise.resolve(this.#config.authorize?.()).catch(() => null);
    if (epoch !== this.#epoch) return;
    this.#profiles = authorization?.profiles ?? {};
    if (!authorization) {
      this.#state = ConnectionState.DISCONNECTED;
      return;
    }
    const connect = await loadMqttModule();
    if (epoch !== this.#epoch) return;
    const client = connect && this.#openClient(connect);
    if (!client) {
      this.#onLinkLost();
      return;
    }

    const whileCurrent =
      <Args extends unknown[]>(handle: (...args: Args) => void) =>
      (...args: Args) => {
        if (this.#link === link) handle(...args);
      };
    const link: BrokerLink = new BrokerLink(client, {
      onConnected: whileCurrent(() => {
        this.#forgetReconnect();
        this.#failures = 0;
        this.#state = ConnectionState.CONNECTED;
        void this.#syncTopics().then(() => {
          if (this.#link === link) this.#linkListeners.notify();
        });
      }),
      onReconnecting: whileCurrent(() => {
        this.#state = ConnectionState.RECONNECTING;
      }),
      onError: whileCurrent((error) => {
        console.error('[MQTT] 连接错误', error);
        this.#state = ConnectionState.DISCONNECTED;
      }),
      onClosed: whileCurrent(() => {
        this.#link = null;
        void link.close();
        this.#onLinkLost();
      }),
      onMessage: whileCurrent((topic, payload) => this.#handleIncomingMessage(topic, payload)),
    });
    this.#link = link;
    await link.settled;
  }

  #openClient(connect: Connect): MqttClient | null {
    const { brokerUrl, clientIdPrefix, connectTimeout, keepalive } = this.#config;
    try {
      return connect(brokerUrl, {
        // Some brokers take no more than 23 characters.
        clientId: `${clientIdPrefix}_${Math.random().toString(36).slice(2, 9)}`,
        clean: true,
        connectTimeout,
        keepalive,
        // Reconnecting is done here: each connection needs a fresh authorisation and its own topics.
        reconnectPeriod: 0,
        resubscribe: false,
        // It would fill a table of 65,536 numbers before the first packet, and hold up the page meanwhile.
        writeCache: false,
      });
    } catch (error) {
      console.error('[MQTT] mqtt.connect 调用失败', error);
      return null;
    }
  }

  #forgetReconnect(): void {
    clearTimeout(this.#reconnectTimer);
    this.#reconnectTimer = undefined;
  }

  /**
   * Plans the next attempt: each failure in a row doubles the wait, up to a minute. Whoever subscribes meanwhile tries
   * at once; where that fails, too, the plan stays.
   */
  #onLinkLost(): void {
    this.#state = ConnectionState.DISCONNECTED;
    this.#lossListeners.notify();
    if (this.#stopped || this.#reconnectTimer !== undefined) return;
    this.#failures += 1;
    const delay = this.#config.reconnectPeriod * 2 ** Math.min(this.#failures, 5);
    this.#reconnectTimer = setTimeout(
      () => {
        this.#reconnectTimer = undefined;
        void this.#ensureConnected();
      },
      Math.min(delay, MAX_RECONNECT_DELAY_MS),
    );
  }

  async #syncTopics(): Promise<void> {
    if (!this.#link?.connected) return;
    const wanted = new Set(this.#rawListeners.keys());
    for (const { source, filter } of this.#subscriptions) {
      const profile = this.#profiles[source];
      const topic = profile && buildRealtimeMqttTopic(this.#config, source, profile, filter);
      if (topic) wanted.add(topic);
    }
    await this.#link.syncTopics(wanted);
  }

  #handleIncomingMessage(topic: string, payload: Uint8Array): void {
    const rawText = decodeRealtimePayloadText(payload);
    if (rawText === null) return;
    const rawListeners = this.#rawListeners.get(topic);
    if (rawListeners) {
      const message = { topic, rawText, data: parseJson(rawText) };
      for (const listener of [...rawListeners]) {
        try {
          listener(message);
        } catch (error) {
          reportError(error);
        }
      }
    }
    const message = parseRealtimePayload(rawText, topic, this.#config.topicPrefix);
    if (message) this.#messageListeners.notify(message);
  }
}

type Connect = (brokerUrl: string, options: IClientOptions) => MqttClient;

/** Takes a while to run at first: have it behind you before a page opens. */
export async function loadMqttModule(): Promise<Connect | null> {
  try {
    const { connect } = await import('mqtt');
    return connect;
  } catch (error) {
    console.error('[MQTT] mqtt 模块加载失败', error);
    return null;
  }
}
