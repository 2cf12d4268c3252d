// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { cleanup, render, screen } from '@testing-library/react';
import { type ComponentProps, createRef } from 'react';
import { MemoryRouter } from 'react-router';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { initApiClient } from '@/http/client/api-client';
import { normalizeProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import { RouterProvider } from '../../../ground/navigation/navigation';
import { VolatilitySidebar } from './VolatilitySidebar';

/**
 * Only the code varies between products; two decimals of `precision_und` go with the "823.50" that
 * the tests wait for.
 */
const product = (product_und: string) =>
  normalizeProductProfile({
    symbol: `OPT_${product_und}`,
    product: product_und,
    product_und,
    product_alias: product_und,
    exchange: 'SHFE',
    has_night_trading: 1,
    precision_und: 2,
  }) as ProductProfile;

/**
 * Both forwards are equal, so a month differs from another only in its expiry and price.
 */
const month = (expiry: string, forward_td: number) => ({
  expiry,
  forward_td,
  forward_yd: forward_td,
  atmvol_tday: 12,
  atmvol_yday: 11,
  days_to_expiry: 20,
  display_strike: '[780,860]',
  theovol_tday: '[[780,12],[860,13]]',
  is_ready_fit: '1',
});
/**
 * The products that the fake service knows. Any other code, such as XX, is answered with status
 * 500.
 */
const SURFACES: Record<string, object> = {
  AU: { 202604: month('202604', 820), 202606: month('202606', 823.5) },
};
/**
 * Requests in the order they arrive, as kind/code; a test may empty it midway to count only what
 * follows.
 */
let asked: string[];

beforeEach(() => {
  asked = [];
  vi.stubGlobal('fetch', async (url: string) => {
    // A path of /api/future-ts/AU gives the kind "future-ts" and the code "AU".
    const [kind = '', code = ''] = new URL(url).pathname.replace('/api/', '').split('/');
    asked.push(`${kind}/${code}`);
    if (!SURFACES[code]) return new Response('', { status: 500 });
    // The futures series are empty, so the prices on screen come from the surface.
    return Response.json({ code: 0, result: kind === 'future-ts' ? {} : SURFACES[code] });
  });
  initApiClient({ baseURL: 'http://service.test/api', enableClientTicket: false });
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

function show(props: ComponentProps<typeof VolatilitySidebar>) {
  // Without retries a failed load shows at once, not after the query library's repeated attempts.
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  const navigation = { push: () => {}, replace: () => {}, back: () => {} };
  // Client and navigation are made outside, so a rerender with new props updates the mounted
  // sidebar and keeps its cache.
  const page = (next: typeof props) => (
    <QueryClientProvider client={client}>
      <MemoryRouter>
        <RouterProvider navigation={navigation} pathname="/" searchParams={new URLSearchParams()}>
          <VolatilitySidebar showRefreshControl={false} {...next} />
        </RouterProvider>
      </MemoryRouter>
    </QueryClientProvider>
  );
  const view = render(page(props));
  return { ...view, change: (next: typeof props) => view.rerender(page(next)) };
}

it('marks the month of the page, and links to the others unless it stands on their page', async () => {
  const { change } = show({ activeProfile: product('AU'), activeExpiration: '202606' });
  await screen.findByText('823.50');
  const links = screen.getAllByRole('link', { name: /^查看/ });
  // The cards follow the months: 202604 has no mark, 202606 is the page's own.
  expect(links.map((link) => link.getAttribute('aria-current'))).toEqual([null, 'page']);
  change({ activeProfile: product('AU'), isEmbedded: true });
  expect(screen.queryAllByRole('link')).toEqual([]);
});

it('lends out what loads it anew, and takes back only its own', async () => {
  const refreshRef = createRef<() => Promise<void>>();
  const { unmount } = show({ activeProfile: product('AU'), refreshRef });
  await screen.findByText('823.50');
  // Forgets the first load, so that only the requests of the reload are compared.
  asked = [];
  await refreshRef.current?.();
  // Sorted, since the two requests may go out in either order.
  expect(asked.sort()).toEqual(['future-ts/AU', 'volatility-surface/AU']);
  const other = async () => {};
  // Replaces the sidebar's function before unmounting; the cleanup must notice that and leave it
  // alone.
  refreshRef.current = other;
  unmount();
  expect(refreshRef.current).toBe(other);
});

it('shows nothing of the product before when another cannot be loaded', async () => {
  const refreshRef = createRef<() => Promise<void>>();
  const { change } = show({ activeProfile: product('AU'), refreshRef });
  await screen.findByText('823.50');
  change({ activeProfile: product('XX'), refreshRef });
  await screen.findByText('波动率数据加载失败');
  // The old price must not linger under the new product's name while its own load has failed.
  expect(screen.queryByText('823.50')).toBeNull();
  // The ref now reloads XX, and its failure has to reach the caller.
  await expect(refreshRef.current?.()).rejects.toThrow();
});
