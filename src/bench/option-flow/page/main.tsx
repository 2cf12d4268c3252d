import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { createRoot } from 'react-dom/client';
import '@/ui/theme.css';
import { initApiClient } from '@/http/client/api-client';
import type { FlowLiveRecord } from '@/http/flow/flow-contract';
import { DATA_SOURCES } from '@/http/live/live-contract';
import OptionFlowTarvikPage from '@/renderer/pages/option-flow/option-flow.page-view';
import { formatTime } from '@/shared-core/clock';
import { RealtimeContext } from '@/shared-realtime/realtime-context';
import { SubscriptionManager } from '@/shared-realtime/subscription-manager';
import { TooltipProvider } from '@/ui/Tooltip';

const manager = new SubscriptionManager();
const LIVE = {
  subscribe: manager.subscribe.bind(manager),
  unsubscribe: manager.unsubscribe.bind(manager),
  getLastData: manager.getLastData.bind(manager),
  subscribeTopic: () => () => {},
  onLinked: () => () => {},
  onLinkLost: () => () => {},
};

let told = 0;

function nextAlert(): FlowLiveRecord {
  told += 1;
  const strike = 2500 + 50 * (told % 40);
  return {
    exch_time: formatTime(Date.now(), 'MM-DD HH:mm:ss'),
    exp_date: '20270414',
    instr: `OPT_DCE_M:202705:C:${strike}`,
    contract_code: `m2705-C-${strike}`,
    rule_id: 'r003_repeated_aggressive_burst',
    fill_type: 'ascending_fill',
    side: told % 2 ? 'ask' : 'bid',
    pct_change: (told % 9) - 4,
    price: 20 + (told % 30) / 2,
    window_volume: 100 + told,
    window_premium: 200_000 + told,
    ctn: '1.25%',
    open_interest: 1000 + told,
  };
}

const bench = {
  /** So many alerts come in every 50 ms. */
  async tell(milliseconds: number, alerts: number) {
    performance.mark('alerts come');
    const market = setInterval(() => {
      manager.dispatchByFilter(DATA_SOURCES.OPTIONFLOW, Array.from({ length: alerts }, nextAlert) as never);
    }, 50);
    await new Promise((resolve) => setTimeout(resolve, milliseconds));
    clearInterval(market);
  },
};
export type OptionFlowBench = typeof bench;
Object.assign(window, { bench });

// There is no service, and nothing that it would have to tell.
window.fetch = async () => Response.json({ code: 0, result: [] });
initApiClient({ baseURL: location.origin, enableClientTicket: false });

createRoot(document.getElementById('root')!).render(
  <QueryClientProvider client={new QueryClient()}>
    <RealtimeContext value={LIVE}>
      <TooltipProvider>
        <OptionFlowTarvikPage />
      </TooltipProvider>
    </RealtimeContext>
  </QueryClientProvider>,
);
