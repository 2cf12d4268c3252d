import { ChartScatterIcon, TableIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import type { MarketContentView } from '../../../ground/navigation/page-paths';

const VIEWS = [
  { key: 'table', label: '表格', icon: <TableIcon /> },
  { key: 'panorama', label: '四象限', icon: <ChartScatterIcon /> },
] as const;

interface Props {
  /** Which products are shown. */
  productSlot: ReactNode;
  contentView: MarketContentView;
  onContentViewChange: (view: MarketContentView) => void;
  metricFilterSlot?: ReactNode;
  columnConfigSlot?: ReactNode;
  exportSlot?: ReactNode;
}

export const MarketContentToolbar = (props: Props) => (
  <div className="flex flex-wrap items-center gap-2 lg:grid lg:grid-cols-[1fr_auto_1fr]">
    <div>{props.productSlot}</div>
    <PillTabs items={VIEWS} activeKey={props.contentView} onChange={props.onContentViewChange} />
    <div className="ml-auto flex flex-wrap items-center justify-end gap-2">
      {props.metricFilterSlot}
      {props.columnConfigSlot}
      {props.exportSlot}
    </div>
  </div>
);
