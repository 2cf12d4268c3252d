import { SparklesIcon, SquareArrowOutUpRightIcon } from 'lucide-react';
import { useNavigation } from '../../../ground/navigation/navigation';
import type { PageRecord } from '../../../ground/records/page-record';
import type { SidebarSection } from '../../../shared/activity-sidebar/sidebar-sections';
import { VolatilitySidebar } from '../../../shared/market-parts/volatility-sidebar/VolatilitySidebar';
import { PositionSidebar } from '../../../shared/seat-rankings/PositionSidebar';
import type { OrderLegs } from '../../../shared/strategy-optimizer/cards/order-legs';
import { OptimizerSidebar } from '../../../shared/strategy-optimizer/OptimizerSidebar';
import positionRanking from '../../seats/future-position-ranking.page';
import spreads from '../../spreads/gex-spreads.page';
import volatilityAnalysis from '../../volatility/volatility-analysis.page';
import type { LightChartSymbol } from '../page-contract';
import { SpreadsHistorySidebar } from './SpreadsHistorySidebar';

/** The tools beside the chart. Most of them are the short form of a page, to which their title leads. */
export function useSidebarSections(
  { profile, expiry }: LightChartSymbol,
  onTrade: (legs: OrderLegs) => void,
): SidebarSection[] {
  const { push } = useNavigation();
  const { productAlias, productUnd } = profile;
  /** `ofProduct`: the page has an address for each. */
  const leadingTo = ({ icon, path }: PageRecord, tooltip: string, ofProduct = '') => ({
    icon,
    tooltip,
    title: (
      <button
        type="button"
        className="inline-flex max-w-full items-center gap-1 hover:text-primary-ink"
        onClick={() => push(path + ofProduct)}
      >
        <span className="truncate">
          {productAlias} {tooltip}
        </span>
        <SquareArrowOutUpRightIcon aria-hidden="true" className="size-3.5 shrink-0" />
      </button>
    ),
  });
  return [
    {
      ...leadingTo(volatilityAnalysis, '波动率曲面', `/${productUnd}`),
      id: 'volatility',
      content: (
        <div className="h-full px-2 py-1">
          <VolatilitySidebar activeProfile={profile} activeExpiration={expiry} />
        </div>
      ),
      order: 10,
    },
    {
      ...leadingTo(positionRanking, '持仓排名'),
      id: 'option-position',
      content: <PositionSidebar activeProfile={profile} activeExpiration={expiry} mode="future-only" />,
      order: 20,
    },
    {
      ...leadingTo(spreads, '期货价差历史'),
      id: 'spreads-history',
      content: <SpreadsHistorySidebar activeProfile={profile} />,
      order: 23,
    },
    {
      id: 'optimizer',
      title: '策略优选',
      icon: SparklesIcon,
      content: <OptimizerSidebar profile={profile} expiration={expiry} onTrade={onTrade} />,
      order: 30,
    },
  ];
}
