import { useQuery } from '@tanstack/react-query';
import { startTransition, useEffect, useId, useState } from 'react';
import { pollWhileTrading } from '@/http/client/poll-while-trading';
import { getFlowAlert } from '@/http/flow/flow-alerts';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { MINUTE_MS } from '@/shared-core/clock';
import { useRealtimeContext } from '@/shared-realtime/realtime-context';
import { useSubscribe } from '@/shared-realtime/use-subscribe';
import { AlertFeed, NO_ALERTS } from './alert-feed';
import type { OptionFlowPayload } from './option-flow-item';

const OPTION_FLOW_SYNC_INTERVAL_MS = 500;
export const LOAD_FAILURE = '获取数据失败，请稍后重试';

/** The live list of unusual option trades, as long as the page is open. */
export function useOptionFlowData() {
  const [{ items, bufferItems }, setState] = useState(NO_ALERTS);
  const [feed] = useState(() => new AlertFeed((state) => startTransition(() => setState(state))));
  /** Comes with the first rows: until they are drawn nobody may read that there are none. */
  const [isDrawn, setDrawn] = useState(false);

  const list = useQuery({
    queryKey: ['flow', 'alerts', useId()],
    queryFn: async ({ signal }) => {
      try {
        feed.load(await getFlowAlert(signal));
        startTransition(() => setDrawn(true));
      } catch (error) {
        if (!signal.aborted) console.error('获取期权异动数据失败:', error);
        throw error;
      }
      return true;
    },
    retry: items.length > 0 ? 3 : false,
    // Whatever the live side has missed without noticing is there a minute later.
    refetchInterval: (query) => query.state.data !== undefined && pollWhileTrading(MINUTE_MS)(query),
    staleTime: 0,
    gcTime: 0,
  });
  const isLive = list.data !== undefined;
  useSubscribe({
    source: DATA_SOURCES.OPTIONFLOW,
    enabled: isLive,
    onData: (record) => feed.receive(record as unknown as OptionFlowPayload),
  });

  const { onLinked } = useRealtimeContext();
  const { refetch } = list;
  useEffect(() => {
    if (isLive) return onLinked(() => void refetch());
  }, [isLive, onLinked, refetch]);

  useEffect(() => {
    let skipped = 0;
    const timer = setInterval(() => {
      // No row moves away between the press of a button and its release, which takes no second.
      const isPressed = document.querySelector('tr[data-index]:active') !== null;
      skipped = isPressed && skipped < 2 ? skipped + 1 : 0;
      if (skipped === 0) feed.publishChanges();
    }, OPTION_FLOW_SYNC_INTERVAL_MS);
    return () => clearInterval(timer);
  }, [feed]);

  return {
    data: items,
    bufferItems,
    loading: !isDrawn && (list.isFetching || isLive),
    error: list.error && LOAD_FAILURE,
    /** When the service last answered. */
    listedAt: list.dataUpdatedAt,
    reload: refetch,
    feed,
  };
}
