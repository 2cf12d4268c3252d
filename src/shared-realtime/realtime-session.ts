import { Listeners } from '@/shared-core/listeners';
import { bindSubscriptionManagerToRealtimeClient } from './bind-subscription-manager';
import type { RealtimeContextValue } from './realtime-context';
import {
  type RawTopicListener,
  RealtimeMqttClient,
  type RealtimeMqttConfig,
  type StreamProfiles,
} from './realtime-mqtt-client';
import { SubscriptionManager } from './subscription-manager';

/** Who is signed in, as far as live data depends on it. */
export interface RealtimeAccount {
  readStreamProfiles: () => StreamProfiles;
  /** Calls back when somebody else is signed in, nobody any more, or the same one with other tiers; returns the undo. */
  onUserChanged: (listener: () => void) => () => void;
}

interface TopicSubscription {
  readonly topic: string;
  readonly callback: RawTopicListener;
  release: (() => void) | null;
}

const afterPaint = () => new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

/** The live data of one part of the interface. What is subscribed before it starts is served from then on. */
export function createRealtimeSession(config: RealtimeMqttConfig, account: RealtimeAccount) {
  const manager = new SubscriptionManager();
  const topics = new Set<TopicSubscription>();
  const linkListeners = new Listeners<void>();
  const lossListeners = new Listeners<void>();
  let client: RealtimeMqttClient | null = null;

  async function attach(subscription: TopicSubscription, to: RealtimeMqttClient): Promise<void> {
    const release = await to.subscribeRawTopic(subscription.topic, subscription.callback);
    if (topics.has(subscription)) subscription.release = release;
    else release?.();
  }

  const context: RealtimeContextValue = {
    subscribe: (source, filter, callback) => manager.subscribe(source, filter, callback),
    unsubscribe: (source, filter, callback) => manager.unsubscribe(source, filter, callback),
    getLastData: (source, filter) => manager.getLastData(source, filter),
    subscribeTopic(topic, callback) {
      const subscription: TopicSubscription = { topic, callback, release: null };
      topics.add(subscription);
      if (client) void attach(subscription, client);
      return () => {
        if (topics.delete(subscription)) subscription.release?.();
      };
    },
    onLinked: (listener) => linkListeners.add(listener),
    onLinkLost: (listener) => lossListeners.add(listener),
  };

  /** Connects once the first frame has been painted; returns what ends it. */
  function start(): () => void {
    let stopped = false;
    let unbind = () => {};

    void afterPaint().then(() => {
      if (stopped) return;
      const started = new RealtimeMqttClient({
        ...config,
        authorize: async () => ({ password: '', profiles: account.readStreamProfiles() }),
      });
      client = started;
      started.onLinked(() => {
        manager.forgetLastData();
        linkListeners.notify();
      });
      started.onLinkLost(() => lossListeners.notify());
      unbind = bindSubscriptionManagerToRealtimeClient(manager, started);
      for (const subscription of topics) void attach(subscription, started);
      void started.connect();
    });
    const unwatch = account.onUserChanged(() => void client?.refreshAuthorization());
    const end = new AbortController();
    // After a while without a network the next attempt would be up to a minute away.
    window.addEventListener('online', () => void client?.connect(), end);

    return () => {
      stopped = true;
      end.abort();
      unwatch();
      unbind();
      void client?.destroy();
      client = null;
    };
  }

  return { context, start };
}
