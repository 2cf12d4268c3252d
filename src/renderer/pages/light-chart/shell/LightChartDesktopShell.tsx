import type { ReactNode } from 'react';
import { hasLegs } from '../../../shared/order-tickets/chain-order/picked-legs';
import { TarvikLightOptionChain } from '../chain/TarvikLightOptionChain';
import { usePageOrder } from '../chain/use-page-order';
import { useStrategyTrade } from '../chain/use-strategy-trade';
import type { LightChartSymbol } from '../page-contract';
import { useSidebarSections } from '../sidebars/use-sidebar-sections';
import { DesktopLayout } from './DesktopLayout';
import { LightChartDesktopShellBody } from './LightChartDesktopShellBody';

interface Props {
  symbol: LightChartSymbol;
  header: ReactNode;
  chart: ReactNode;
}

/** The frame of the page: chart and option chain below its header, tools beside them, and one order for all. */
export function LightChartDesktopShell({ symbol, header, chart }: Props) {
  const order = usePageOrder(symbol);
  const rightSections = useSidebarSections(symbol, useStrategyTrade(symbol.profile, order));
  return (
    <LightChartDesktopShellBody rightSections={rightSections}>
      <DesktopLayout
        headerSection={header}
        chartSection={chart}
        optionChainSection={<TarvikLightOptionChain symbol={symbol} order={order} />}
        needsOptionChain={hasLegs(order.order)}
      />
    </LightChartDesktopShellBody>
  );
}
