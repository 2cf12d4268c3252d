// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { MemoryRouter } from 'react-router';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { initApiClient } from '@/http/client/api-client';
import { TooltipProvider } from '@/ui/Tooltip';
import { RouterProvider } from '../../../ground/navigation/navigation';
import { VolatilityChartCard } from '../../../shared/market-parts/smile-card/VolatilityChartCard';
import { VolatilityOverviewPage } from '../volatility-overview.page-view';

/** There is no canvas to draw on. */
vi.mock('../../../shared/market-parts/smile-share/share-image', () => ({
  // The first test expects to find this same URL in what the share dialog receives.
  captureShareImage: () => 'data:,',
}));

/**
 * The strikes and the pairs of strike and volatility are JSON text inside strings, not arrays.
 */
const MONTH = {
  expiry: '202609',
  display_strike: '[2800,3000]',
  theovol_tday: '[[2800,12],[3000,13]]',
  is_ready_fit: '1',
};
/**
 * Both months have a record in the one reply, so it can answer the request for either. The
 * volatilities 12 and 14 tell on the card whose figures are shown.
 */
const SKEWMAP = {
  M: {
    ctamap_data: { exp: '202609', prodUnd: 'M', product_alias: '豆粕', sector: 'AG', exchange: 'DCE' },
    exp_data: {
      202609: { ...MONTH, atmvol_tday: 12 },
      202611: { ...MONTH, expiry: '202611', atmvol_tday: 14 },
    },
  },
};

beforeEach(() => {
  // Each request succeeds: a URL with skewmap in it gets the products, another one an empty list.
  vi.stubGlobal('fetch', async (url: string) =>
    Response.json({ code: 0, result: url.includes('skewmap') ? SKEWMAP : [] }),
  );
  initApiClient({ baseURL: 'http://service.test/api', enableClientTicket: false });
  // Accepts idle work but does not run it, so nothing that is put off this way starts during a
  // test.
  vi.stubGlobal('requestIdleCallback', () => 0);
  vi.stubGlobal('cancelIdleCallback', () => {});
});
afterEach(() => {
  // Unmounts while the stubs are still there, so that effects which clean up can call
  // cancelIdleCallback.
  cleanup();
  vi.unstubAllGlobals();
});

function show(page: ReactNode) {
  // A new client for each call keeps the cached answers of one test out of the next. Without
  // retries, a failed request fails at once.
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  const navigation = { push: () => {}, replace: () => {}, back: () => {} };
  render(
    <QueryClientProvider client={client}>
      <MemoryRouter>
        <RouterProvider navigation={navigation} pathname="/" searchParams={new URLSearchParams()}>
          <TooltipProvider>{page}</TooltipProvider>
        </RouterProvider>
      </MemoryRouter>
    </QueryClientProvider>,
  );
}

it('takes links, cards and a refresh control from a host that wants them', async () => {
  // Draws nothing, since the test looks only at the props that it is called with.
  const shared = vi.fn(() => null);
  show(
    <VolatilityOverviewPage
      getAnalysisHref={(product) => `/volatility/analysis/${product}`}
      getChartHref={(product, expiry) => `/chart/light/${product}${expiry}`}
      renderVolatilityChartCard={(props) => <VolatilityChartCard {...props} renderShareDialog={shared} />}
    />,
  );
  const name = await screen.findByRole('link', { name: '豆粕' });
  expect(name.getAttribute('href')).toBe('/volatility/analysis/M');
  screen.getByRole('link', { name: '查看 M202609 行情' });
  screen.getByRole('button', { name: /^刷新状态/ });

  // The title expected below is the card's expandedTitle with the shown month added, and
  // productHref is what getChartHref gives for M and 202609.
  fireEvent.click(screen.getByRole('button', { name: '展开图表' }));
  fireEvent.click(await screen.findByRole('button', { name: '分享' }));
  expect(shared).toHaveBeenCalledWith(
    expect.objectContaining({
      title: '豆粕 - 波动率曲线 - 2609',
      productHref: '/chart/light/M202609',
      chartImageUrl: 'data:,',
    }),
  );
});

it('lights the month whose figures it shows, also while another one is on its way', async () => {
  const held: (() => void)[] = [];
  // The stub from beforeEach, kept before it is replaced, so that a held request gets the usual
  // answer in the end.
  const answerAtOnce = fetch;
  vi.stubGlobal('fetch', async (url: string, request: RequestInit) => {
    // The request for a picked month names it in its body. The one for the main months does not,
    // so it passes without a wait.
    const isAboutMonth = String(request.body).includes('202611');
    if (isAboutMonth) await new Promise<void>((resolve) => held.push(resolve));
    return answerAtOnce(url, request);
  });
  show(<VolatilityOverviewPage />);
  fireEvent.click(await screen.findByRole('button', { name: '2611' }));
  // Makes sure that the request is under way and unanswered. Otherwise the first reading could
  // come before the click had any effect.
  await vi.waitFor(() => expect(held).toHaveLength(1));
  // Joins the pressed badge and the volatility figure in one string, so a badge that ran ahead of
  // its figures would fail the test. The name pattern keeps other pressed buttons out.
  const read = () => {
    const { textContent } = screen.getByRole('button', { pressed: true, name: /^26/ });
    return `${textContent} ${screen.getByTitle('今日波动率').textContent}`;
  };
  expect(read()).toBe('2609 主 平值隐波12.00');
  // Lets the request go on, after which badge and figure have to change together.
  held[0]?.();
  await vi.waitFor(() => expect(read()).toBe('2611 平值隐波14.00'));
});
