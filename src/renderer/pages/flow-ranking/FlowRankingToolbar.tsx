import { SlidersHorizontalIcon } from 'lucide-react';
import { useMemo } from 'react';
import { ColumnToggler } from '@/components/column-config/ColumnToggler';
import type { ColumnConfigEntry } from '@/components/column-config/column-list';
import { MoreMenuContainer } from '@/components/decorative/MoreMenuContainer';
import type { OptionRankingRow } from '@/http/flow/flow-contract';
import { ExportMenu } from '../../shared/market-parts/export/ExportMenu';
import {
  MARKET_FILTER_TAB_ITEMS,
  MarketFilterTabs,
} from '../../shared/market-parts/filters/MarketFilterTabs';
import { useMarketFilterTabs } from '../../shared/market-parts/filters/use-market-filter-tabs';
import { useProductProfiles } from '../../shared/products/product-runtime';
import { RankingRefresh } from './RankingRefresh';
import { getDefaultRankingColumnConfig } from './ranking-columns';
import { useRankingExport } from './ranking-export';
import { useFlowRankingSettings } from './settings';

const RANKING_MARKET_FILTER_TAB_ITEMS = MARKET_FILTER_TAB_ITEMS.filter(({ key }) => key !== 'watchlist');

interface Props {
  /** None while others than those asked for are shown. */
  rowsToExport: readonly OptionRankingRow[];
  onRefresh: () => Promise<unknown>;
  isAdvancedFilterVisible: boolean;
  hasAdvancedFilter: boolean;
  onToggleAdvancedFilter: () => void;
  columns: readonly ColumnConfigEntry[];
  onSaveColumnConfig: (columns: ColumnConfigEntry[]) => void;
}

/** Sectors and exchanges that have no options would lead to an empty ranking. */
function useOfferedOptions() {
  const profiles = useProductProfiles();
  return useMemo(() => {
    const ranked = profiles.filter(({ isOverseas }) => !isOverseas);
    const values = new Set(['', ...ranked.flatMap(({ sector, exchange }) => [sector, exchange])]);
    return ({ value }: { value: string }) => profiles.length === 0 || values.has(value);
  }, [profiles]);
}

export function FlowRankingToolbar(props: Props) {
  const tabs = useMarketFilterTabs(useFlowRankingSettings());
  const isOffered = useOfferedOptions();
  const { exportRanking, isExporting } = useRankingExport(props.rowsToExport);

  return (
    <MarketFilterTabs
      {...tabs}
      tabItems={RANKING_MARKET_FILTER_TAB_ITEMS}
      sectorOptionFilter={isOffered}
      exchangeOptionFilter={isOffered}
      rightSlot={
        <MoreMenuContainer
          actions={[
            {
              type: 'custom',
              key: 'refresh',
              render: () => <RankingRefresh onRefresh={props.onRefresh} />,
            },
            {
              key: 'filter',
              label: '高级筛选',
              icon: <SlidersHorizontalIcon />,
              isActive: props.isAdvancedFilterVisible,
              dot: props.hasAdvancedFilter && '筛选条件生效中',
              rotateIconOnActive: true,
              onClick: props.onToggleAdvancedFilter,
            },
            {
              type: 'custom',
              key: 'columns',
              render: () => (
                <ColumnToggler
                  columns={props.columns}
                  onSave={props.onSaveColumnConfig}
                  getDefaultColumns={getDefaultRankingColumnConfig}
                />
              ),
            },
            {
              type: 'custom',
              key: 'export',
              render: () => (
                <ExportMenu
                  onExport={(format) => void exportRanking(format)}
                  isExporting={isExporting}
                  disabled={props.rowsToExport.length === 0}
                  triggerVariant="ghost"
                />
              ),
            },
          ]}
        />
      }
    />
  );
}
