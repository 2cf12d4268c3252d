import type { ReactNode } from 'react';
import { hasLegs } from '../../../shared/order-tickets/chain-order/picked-legs';
import { ChainSection } from '../chain/ChainSection';
import { usePageOrder } from '../chain/use-page-order';
import { useStrategyTrade } from '../chain/use-strategy-trade';
import type { LightChartSymbol } from '../page-contract';
import { useSidebarSections } from '../sidebars/use-sidebar-sections';
import { PageTabs } from './PageTabs';
import { ShellPanels } from './ShellPanels';

interface Props {
  symbol: LightChartSymbol;
  header: ReactNode;
  chart: ReactNode;
}

/** The frame of the page: chart and option chain below its header, tools beside them, and one order for all. */
export function LightChartShell({ symbol, header, chart }: Props) {
  const order = usePageOrder(symbol);
  const sections = useSidebarSections(symbol, useStrategyTrade(order));
  return (
    <ShellPanels sections={sections}>
      <div className="flex h-full flex-col">
        {header}
        <div className="min-h-0 flex-1">
          <PageTabs
            chart={chart}
            chain={<ChainSection symbol={symbol} order={order} />}
            needsChain={hasLegs(order.order)}
          />
        </div>
      </div>
    </ShellPanels>
  );
}
