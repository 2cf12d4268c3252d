import { useQueryClient } from '@tanstack/react-query';
import { use, useEffect } from 'react';
import { chartKeys } from '@/http/charts/charts-queries';
import { marketKeys } from '@/http/market/market-keys';
import { SECOND_MS } from '@/shared-core/clock';
import { RealtimeContext } from '@/shared-realtime/realtime-context';

/** Loaded once, and live from then on: volatilities and greeks of the months on the screen. */
const LIVE_SINCE_LOADED = [chartKeys.optionChainSnapshots(), marketKeys.dto('').slice(0, 2)];

/** The first connection stands right after the first data have come. */
const RECENT_MS = 5 * SECOND_MS;

/**
 * Loads anew what changed while no live data came: the machine slept, or the line was down. After the close nothing
 * more would correct it until the next session. For the frame of the window.
 */
export function useRefreshAfterSilence(): void {
  const client = useQueryClient();
  const realtime = use(RealtimeContext);
  useEffect(
    () =>
      realtime?.onLinked(() => {
        const loadedBefore = Date.now() - RECENT_MS;
        for (const queryKey of LIVE_SINCE_LOADED) {
          const predicate = ({ state }: { state: { dataUpdatedAt: number } }) =>
            state.dataUpdatedAt < loadedBefore;
          void client.invalidateQueries({ queryKey, predicate });
        }
      }),
    [client, realtime],
  );
}
