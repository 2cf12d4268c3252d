import { createContext, use } from 'react';
import type { DataSource } from '@/http/live/live-contract';
import type { RawTopicListener } from './realtime-mqtt-client';
import type { StreamRecord, SubscriptionFilter } from './subscription-filter';
import type { RecordListener } from './subscription-manager';

export interface RealtimeContextValue {
  subscribe: (
    source: DataSource,
    filter: SubscriptionFilter | undefined,
    callback: RecordListener,
  ) => () => void;
  unsubscribe: (source: DataSource, filter: SubscriptionFilter | undefined, callback: RecordListener) => void;
  getLastData: (source: DataSource, filter?: SubscriptionFilter) => StreamRecord | null;
  /** Listens to a topic as it is; the result stops it, also before the broker has answered. */
  subscribeTopic: (topic: string, callback: RawTopicListener) => () => void;
  /** Calls back whenever a connection stands anew, for who must ask what happened without one. */
  onLinked: (listener: () => void) => () => void;
  /** Calls back when the connection is lost, and after each attempt that failed. */
  onLinkLost: (listener: () => void) => () => void;
}

/** Code that may run without live data reads the context itself. */
export const RealtimeContext = createContext<RealtimeContextValue | null>(null);

export function useRealtimeContext(): RealtimeContextValue {
  const context = use(RealtimeContext);
  if (!context) throw new Error('useRealtimeContext must be used within RealtimeProvider');
  return context;
}
