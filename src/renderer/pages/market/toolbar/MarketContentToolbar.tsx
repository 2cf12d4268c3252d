import { ChartScatterIcon, TableIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import type { MarketContentView } from '../../../ground/navigation/page-paths';
import type { MultiSelectOption } from '../../../shared/market-parts/multi-select/options';
import { MarketProductFilterBar } from './MarketProductFilterBar';

const VIEWS = [
  { key: 'table', label: '表格', icon: <TableIcon /> },
  { key: 'panorama', label: '四象限', icon: <ChartScatterIcon /> },
] as const;

interface Props {
  nameFilterOptions: readonly MultiSelectOption[];
  nameFilters: string[] | null;
  onNameFiltersChange: (names: string[] | null) => void;
  contentView: MarketContentView;
  onContentViewChange: (view: MarketContentView) => void;
  metricFilterSlot?: ReactNode;
  columnConfigSlot?: ReactNode;
  exportSlot?: ReactNode;
}

export const MarketContentToolbar = (props: Props) => (
  <div className="flex flex-wrap items-center gap-2 lg:grid lg:grid-cols-[1fr_auto_1fr]">
    <MarketProductFilterBar
      options={props.nameFilterOptions}
      selectedValues={props.nameFilters}
      onValuesChange={props.onNameFiltersChange}
    />
    <PillTabs items={VIEWS} activeKey={props.contentView} onChange={props.onContentViewChange} />
    <div className="ml-auto flex flex-wrap items-center justify-end gap-2">
      {props.metricFilterSlot}
      {props.columnConfigSlot}
      {props.exportSlot}
    </div>
  </div>
);
