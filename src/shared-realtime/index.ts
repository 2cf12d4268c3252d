export { createDataviewSubscriptions, type DataviewSubscription } from './dataview-subscriptions';
export { RealtimeProvider } from './RealtimeProvider';
export { RealtimeContext, type RealtimeContextValue, useRealtimeContext } from './realtime-context';
export type { RawMessage, StreamProfiles } from './realtime-mqtt-client';
export type { RealtimeAccount } from './realtime-session';
export { equals, type StreamRecord, type SubscriptionFilter } from './subscription-filter';
export { useMarketBars } from './use-market-bars';
export { useSubscribe } from './use-subscribe';
export { useWatchlistDataview } from './use-watchlist-dataview';
