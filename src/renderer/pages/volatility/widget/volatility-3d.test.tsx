// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterAll, afterEach, expect, it, vi } from 'vitest';
import { marketKeys } from '@/http/market/market-keys';
import { marketApi } from '@/http/market/market-queries';
import { referenceKeys } from '@/http/reference/reference-queries';
import type { SurfaceReply } from '@/http/volatility/volatility-contract';
import { volatilityApi, volatilityKeys } from '@/http/volatility/volatility-queries';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { getGlobalOverseasMarketConfig } from '../../../ground/navigation/overseas-market-config';
import { Volatility3DWidget } from './Volatility3DWidget';
import { VolatilityShell } from './VolatilityShell';

const selection = vi.hoisted(() => ({ productUnd: '', activeExpiration: '', isLoading: false }));
vi.mock('../../../shared/products/link/use-workspace-product-selection', () => ({
  useWorkspaceProductSelection: () => selection,
}));
vi.mock('../../../shared/order-tickets/order-keys/use-widget-order-instrument', () => ({
  useProductWidgetOrderInstrument: () => {},
}));

const load = vi.spyOn(volatilityApi, 'getSurfaceByProduct');
afterAll(() => load.mockRestore());

function show(chosen: Partial<typeof selection>, reply?: SurfaceReply) {
  Object.assign(selection, { productUnd: '', isLoading: false }, chosen);
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  const add_overseas = getGlobalOverseasMarketConfig().enableOverseasMarkets;
  client.setQueryData(referenceKeys.productProfiles({ add_overseas }), []);
  if (reply) client.setQueryData(volatilityKeys.surface(selection.productUnd), reply);
  const props = { widgetId: 'w', config: {}, instrumentLink: {} } as WidgetBodyProps;
  render(
    <QueryClientProvider client={client}>
      <Volatility3DWidget {...props} />
    </QueryClientProvider>,
  );
}

afterEach(cleanup);

it('waits for the products, and asks for one where there is none', () => {
  show({ isLoading: true });
  expect(screen.getByRole('status', { name: '正在加载组件' })).toBeTruthy();
  cleanup();
  show({});
  expect(screen.getByText('请选择品种')).toBeTruthy();
  expect(load).not.toHaveBeenCalled();
});

it('tells a product without months from a failed load, which can be tried again', async () => {
  show({ productUnd: 'M' }, {});
  expect(screen.getByText('暂无可展示的波动率曲面')).toBeTruthy();
  cleanup();
  load.mockRejectedValue(new Error('no way'));
  show({ productUnd: 'M' });
  await screen.findByText('波动率数据加载失败');
  load.mockResolvedValue({});
  fireEvent.click(screen.getByText('重试'));
  await screen.findByText('暂无可展示的波动率曲面');
});

it('says that the prices of the futures are old, though the smiles are new', async () => {
  Object.assign(selection, { productUnd: 'M', isLoading: false });
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  client.setQueryData(volatilityKeys.surface('M'), {});
  client.setQueryData(marketKeys.futureTermStructure('M'), {}, { updatedAt: 1 });
  const futures = vi.spyOn(marketApi, 'getFutureTermStructure').mockRejectedValue(new Error('no way'));
  const props = { widgetId: 'w', config: {}, instrumentLink: {} } as WidgetBodyProps;
  render(
    <QueryClientProvider client={client}>
      <VolatilityShell {...props} includeTermStructure loadingFallback="">
        {() => null}
      </VolatilityShell>
    </QueryClientProvider>,
  );
  await screen.findByText(/^刷新失败，下面的数字截至 01-01/);
  futures.mockRestore();
});
