import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { useLayoutEffect } from 'react';
import { RouterProvider } from '@/renderer/ground/navigation/navigation';
import { useAuthStore } from '@/renderer/ground/session/auth-store';
import SaveTradeButton from '@/renderer/pages/strategy-builder/save/SaveTradeButton';
import type { OrderItem, SaveTradeSpec } from '@/strategy-core/records/order-items';
import { Sample } from '../Sample';

const client = new QueryClient();
const goNowhere = () => {};
const navigation = { push: goNowhere, replace: goNowhere, back: goNowhere };
const noParams = new URLSearchParams();

const leg = (right: 'C' | 'P', basis: number): OrderItem => ({
  symbol: `M:260818:${right}:3400`,
  instr: `M:202609:${right}:3400`,
  quantity: 1,
  basis,
  multiplier: 10,
  enabled: true,
  revision: 0,
});

const STRADDLE: SaveTradeSpec = {
  strategy: { symbol: 'M2609', isCashSecured: false, items: [leg('C', 126), leg('P', 147)] },
  expiration: '2026-08-18',
  definitionId: 0,
};

/** No page of the terminal saves trades today. */
function SaveTrade() {
  useLayoutEffect(() => {
    const { isAuthenticated, user } = useAuthStore.getState();
    useAuthStore.setState({ isAuthenticated: true, user: { id: 1 } as never });
    return () => {
      useAuthStore.setState({ isAuthenticated, user });
    };
  }, []);
  return (
    <QueryClientProvider client={client}>
      <RouterProvider navigation={navigation} pathname="/" searchParams={noParams}>
        <Sample label="Saving a strategy as a trade">
          <SaveTradeButton getSaveTradeSpec={() => STRADDLE} getStrategyName={() => '豆粕买入跨式期权'} />
        </Sample>
      </RouterProvider>
    </QueryClientProvider>
  );
}

export const section = { title: 'Saving trades', Content: SaveTrade };
