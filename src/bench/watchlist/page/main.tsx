// Before React, which tells it what is drawn.
import './drawings';

import { QueryClientProvider } from '@tanstack/react-query';
import { createRoot } from 'react-dom/client';
import { hasDrawn, takeDrawings } from './drawings';
import '@/ui/theme.css';
import '@/renderer/app/startup/configure-logger';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { WidgetBodyProps } from '@/renderer/ground/desk/catalogue/widget-view';
import { useAuthStore } from '@/renderer/ground/session/auth-store';
import { WatchlistWidget } from '@/renderer/pages/watchlist/WatchlistWidget';
import { CtpTradingContext } from '@/renderer/shared/trading/provider/trading-context';
import { createTradingCore } from '@/renderer/shared/trading/provider/trading-core';
import { RealtimeContext } from '@/shared-realtime/realtime-context';
import { TooltipProvider } from '@/ui/Tooltip';
import { nextFrame } from '../../frames';
import { createFilledCache, INSTRUMENTS, USER_ID } from './list';

const core = createTradingCore();
core.store.updateInstruments(INSTRUMENTS);
core.store.updateInstrumentCatalogStatus({ source: 'cache' });
useAuthStore.getState().setUser({ id: USER_ID });

const WIDGET = {
  widgetId: 'widget',
  config: {},
  onConfigChange: () => {},
  instrumentLink: { submit: () => {} },
} as unknown as WidgetBodyProps;

const nothing = () => () => {};
const NO_SERVICE = {
  subscribe: nothing,
  unsubscribe: nothing,
  getLastData: () => null,
  subscribeTopic: nothing,
  onLinked: nothing,
  onLinkLost: nothing,
};

const bench = {
  /** One contract after the other gets another price. */
  async tick(times: number) {
    const drawn = { own: 0, others: 0 };
    takeDrawings();
    for (let round = 0; round < times; round++) {
      const row = round % INSTRUMENTS.length;
      const { instrumentId } = INSTRUMENTS[row]!;
      core.marketDataBus.publishBatch([{ instrumentId, lastPrice: 3001 + round } as MarketTick]);
      while (!hasDrawn()) await nextFrame();
      // What else may follow of it.
      await nextFrame();
      await nextFrame();
      for (const [index, count] of takeDrawings()) drawn[index === String(row) ? 'own' : 'others'] += count;
    }
    return drawn;
  },
};
export type WatchlistBench = typeof bench;
Object.assign(window, { bench });

createRoot(document.getElementById('root')!).render(
  <QueryClientProvider client={createFilledCache()}>
    <RealtimeContext value={NO_SERVICE}>
      <CtpTradingContext value={core}>
        <TooltipProvider>
          <WatchlistWidget {...WIDGET} />
        </TooltipProvider>
      </CtpTradingContext>
    </RealtimeContext>
  </QueryClientProvider>,
);
