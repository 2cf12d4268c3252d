import { useEffect, useEffectEvent, useState } from 'react';
import type { DataSource } from '@/http/live/live-contract';
import { useRealtimeContext } from './realtime-context';
import { filterText, type StreamRecord, type SubscriptionFilter } from './subscription-filter';

interface SubscribeOptions {
  source: DataSource;
  filter?: SubscriptionFilter;
  onData?: (record: StreamRecord) => void;
  enabled?: boolean;
  /** Renders anew with every record; without it only `onData` hears of them. */
  returnData?: boolean;
}

/** Subscribes for as long as the component is there. An equal filter in a new object changes nothing. */
export function useSubscribe({
  source,
  filter,
  onData,
  enabled = true,
  returnData = false,
}: SubscribeOptions) {
  const { subscribe, getLastData } = useRealtimeContext();
  const key = `${source}|${filterText(filter)}`;
  const [latest, setLatest] = useState(() => ({
    key,
    record: returnData ? getLastData(source, filter) : null,
  }));

  const take = useEffectEvent((record: StreamRecord, of: string) => {
    if (returnData) setLatest({ key: of, record });
    onData?.(record);
  });
  const subscribeNow = useEffectEvent(() => subscribe(source, filter, (record) => take(record, key)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what the subscription is made of
  useEffect(() => {
    if (enabled) return subscribeNow();
  }, [enabled, returnData, key, subscribe]);

  // What came for another filter must never be taken for this one.
  const data = latest.key === key ? latest.record : null;
  return { data, hasData: data !== null };
}
