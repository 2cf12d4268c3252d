import { useLayoutEffect, useState } from 'react';
import { createStore, type StoreApi } from 'zustand';
import { useCtpMarketDataBus } from '../../../shared/trading/provider/hooks';
import { type LiveFigures, readLiveFigures } from './model/live-figures';
import type { PositionRow } from './model/position-row';
import { useLiveMarket } from './use-live-market';

/** The totals move at most this often: they change with every quote of any position. */
export const FOOTER_COALESCE_MS = 150;

export type FooterTotals = Pick<LiveFigures, 'positionProfit' | 'floatingProfit' | 'marketValue'>;
export type FooterLiveStore = StoreApi<FooterTotals>;

export const createFooterLiveStore = (): FooterLiveStore =>
  createStore(() => ({ positionProfit: 0, floatingProfit: null, marketValue: null }));

/** Keeps the totals of all positions, for the cells that show one each. */
export function useFooterTotals(rows: readonly PositionRow[]): FooterLiveStore {
  const [store] = useState(createFooterLiveStore);
  const bus = useCtpMarketDataBus();
  const market = useLiveMarket();
  useLayoutEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const publish = () => {
      timer = undefined;
      const { positionProfit, floatingProfit, marketValue } = readLiveFigures(rows, market);
      store.setState({ positionProfit, floatingProfit, marketValue });
    };
    publish();
    const ids = rows.map(({ instrumentId }) => instrumentId);
    const stop = bus.subscribeUiBatch(ids, () => {
      timer ??= setTimeout(publish, FOOTER_COALESCE_MS);
    });
    return () => {
      stop();
      clearTimeout(timer);
    };
  }, [rows, market, bus, store]);
  return store;
}
