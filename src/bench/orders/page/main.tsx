import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { createRoot } from 'react-dom/client';
import '@/ui/theme.css';
import '@/renderer/app/startup/configure-logger';
import { CtpTradingProvider } from '@/renderer/app/trading/CtpTradingProvider';
import type { WidgetBodyProps } from '@/renderer/ground/desk/catalogue/widget-view';
import { OrdersWidget } from '@/renderer/pages/trading-tables/orders/OrdersWidget';
import { LastPriceCell } from '@/renderer/pages/trading-tables/shared/LastPriceCell';
import { TradesWidget } from '@/renderer/pages/trading-tables/trades/TradesWidget';
import { drawFrames, timeSteps } from '../../frames';
import { createBusyDesk } from './busy-desk';

const QUOTES_PER_SECOND = 5000;
const PRICES = Array.from({ length: 40 }, (_, index) => `rb${index}`);

const desk = createBusyDesk();
Object.assign(globalThis, { electronAPI: desk.bridge });

const WIDGET = {
  widgetId: 'widget',
  config: {},
  onConfigChange: () => {},
  instrumentLink: { submit: () => {} },
} as unknown as WidgetBodyProps;

const scrollers = () => document.querySelectorAll('[data-slot="data-table-scroll"]');

const bench = {
  /** Both tables scroll while the market moves. */
  async scroll(milliseconds: number, speed: number): Promise<number[]> {
    const stop = desk.startQuotes(QUOTES_PER_SECOND);
    const frames = await drawFrames(milliseconds, () => {
      for (const scroller of scrollers()) scroller.scrollBy(0, speed);
    });
    stop();
    return frames;
  },

  /** How many elements the market changes in the tables, and beside them in cells that show a price. */
  async quote(milliseconds: number) {
    const changed = { tables: 0, prices: 0 };
    const observer = new MutationObserver((records) => {
      for (const { target } of records) {
        const element = target instanceof Element ? target : target.parentElement;
        changed[element?.closest('#prices') ? 'prices' : 'tables'] += 1;
      }
    });
    observer.observe(document.body, { subtree: true, childList: true, characterData: true });
    const stop = desk.startQuotes(QUOTES_PER_SECOND);
    await drawFrames(milliseconds, () => {});
    stop();
    observer.disconnect();
    return changed;
  },

  /** From the report of one more lot to the picture. */
  report: (times: number) => timeSteps(times, () => desk.changeOrder()),
};
export type OrdersBench = typeof bench;
Object.assign(window, { bench });

createRoot(document.getElementById('root')!).render(
  <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { enabled: false } } })}>
    <CtpTradingProvider>
      <div className="grid h-full grid-cols-[1fr_1fr_5rem] grid-rows-[100%]">
        <OrdersWidget {...WIDGET} />
        <TradesWidget {...WIDGET} />
        <div id="prices" className="grid">
          {PRICES.map((id) => (
            <LastPriceCell key={id} instrumentId={id} />
          ))}
        </div>
      </div>
    </CtpTradingProvider>
  </QueryClientProvider>,
);
