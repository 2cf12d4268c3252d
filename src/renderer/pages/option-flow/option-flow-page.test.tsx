// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { initApiClient } from '@/http/client/api-client';
import { FLOW_PATHS } from '@/http/flow/flow-contract';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { RealtimeContext } from '@/shared-realtime/realtime-context';
import { SubscriptionManager } from '@/shared-realtime/subscription-manager';
import { TooltipProvider } from '@/ui/Tooltip';
import { useOptionFlowSettings } from './filters/settings';
import OptionFlowTarvikPage from './option-flow.page-view';

let manager: SubscriptionManager;
let page: ReactNode;
let link: () => void;
/** What the service lists; nothing when it is down. */
let listed: object[] | undefined;

const facts = { rule_id: 'r001_single_trade', side: 'ask', window_volume: 100, price: 20 };
const instrument = 'OPT_DCE_M:202609:C:3000';
const codeOf = (second: number) => `m2609-C-${second}`;
const timeOf = (second: number) => `03-18 10:00:${second}`;
const alertAt = (second: number) => ({
  ...facts,
  time: timeOf(second),
  instrument,
  contract_code: codeOf(second),
});
const tell = (second: number, other = {}) =>
  manager.dispatchByFilter(DATA_SOURCES.OPTIONFLOW, {
    ...facts,
    exch_time: timeOf(second),
    instr: instrument,
    contract_code: codeOf(second),
    ...other,
  });

beforeEach(() => {
  // The filters stand open beside the table.
  vi.stubGlobal('innerWidth', 1920);
  useOptionFlowSettings.setState(useOptionFlowSettings.getInitialState());
  listed = [alertAt(11), alertAt(10)];
  // Rows are drawn for as much room as there is.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(600);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.stubGlobal('fetch', async (url: string | URL | Request) => {
    const isList = String(url instanceof Request ? url.url : url).includes(FLOW_PATHS.alerts);
    if (isList && !listed) return new Response('', { status: 500 });
    return Response.json({ code: 0, result: isList ? listed : [] });
  });
  initApiClient({ baseURL: 'http://service.test/api', enableClientTicket: false });
  manager = new SubscriptionManager();
  const context = {
    subscribe: manager.subscribe.bind(manager),
    unsubscribe: manager.unsubscribe.bind(manager),
    getLastData: manager.getLastData.bind(manager),
    subscribeTopic: () => () => {},
    onLinked: (listener: () => void) => {
      link = listener;
      return () => {};
    },
    onLinkLost: () => () => {},
  };
  page = (
    <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { retry: false } } })}>
      <RealtimeContext value={context}>
        <TooltipProvider>
          <OptionFlowTarvikPage />
        </TooltipProvider>
      </RealtimeContext>
    </QueryClientProvider>
  );
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const shown = () =>
  screen.queryAllByText(/^m2609-C-/).map(({ textContent }) => Number(textContent?.slice(-2)));
const expectShown = (...seconds: number[]) => waitFor(() => expect(shown()).toEqual(seconds));

it('follows the market, and asks for what a broken line has missed', async () => {
  render(page);
  await expectShown(11, 10);
  act(() => tell(12));
  await expectShown(12, 11, 10);
  listed = [14, 13, 12, 11].map(alertAt);
  act(() => link());
  await expectShown(14, 13, 12, 11, 10);
});

it('holds back what comes while the user reads, but for what he filters out', async () => {
  render(page);
  await expectShown(11, 10);
  const scroller = document.querySelector('[data-slot="data-table-scroll"]') as HTMLElement;
  scroller.scrollTop = 5;
  fireEvent.scroll(scroller);
  act(() => {
    tell(12);
    tell(13, { window_volume: 1 });
  });
  fireEvent.click(await screen.findByText('条新异动，点击刷新'));
  await expectShown(12, 11, 10);
});

it('shows nothing of another filter before it is applied', async () => {
  render(page);
  await expectShown(11, 10);
  fireEvent.click(screen.getByText('沽', { selector: 'aside *' }));
  expect(shown()).toHaveLength(2);
  fireEvent.click(screen.getByRole('button', { name: '应用' }));
  await expectShown();
});

it('says when there is no list to be had, and asks again when told to', async () => {
  listed = undefined;
  render(page);
  const retry = await screen.findByRole('button', { name: '重试' });
  screen.getByText('获取数据失败，请稍后重试');
  listed = [alertAt(10)];
  fireEvent.click(retry);
  await expectShown(10);
});

it('says why the tab of the watchlist shows all', async () => {
  render(page);
  await expectShown(11, 10);
  fireEvent.click(await screen.findByText('自选'));
  await screen.findByText(/下面是全部品种的异动$/);
  expect(shown()).toEqual([11, 10]);
});
