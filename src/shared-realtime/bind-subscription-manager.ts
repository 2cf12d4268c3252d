import type { RealtimeMqttClient } from './realtime-mqtt-client';
import type { SubscriptionManager } from './subscription-manager';

const nothing = () => {};

/** Makes the manager's wishes subscriptions of the client and hands it what arrives; returns the undo. */
export function bindSubscriptionManagerToRealtimeClient(
  manager: SubscriptionManager,
  client: Pick<RealtimeMqttClient, 'onMessage' | 'subscribe'>,
): () => void {
  const releases = new Map<string, () => void>();
  const stopListening = client.onMessage(({ source, data }) => manager.dispatchByFilter(source, data));

  manager.setSendMessageCallback((message) => {
    const { sid } = message;
    if (message.t === 'u') {
      releases.get(sid)?.();
      releases.delete(sid);
      return;
    }
    releases.set(sid, nothing);
    void client.subscribe(message.s, message.f).then((release) => {
      if (!release) return;
      if (releases.has(sid)) releases.set(sid, release);
      else release();
    });
  });

  return () => {
    manager.clear();
    manager.setSendMessageCallback(null);
    for (const release of releases.values()) release();
    releases.clear();
    stopListening();
  };
}
