import { ChartSplineIcon, TableIcon } from 'lucide-react';
import { PillTabs } from './PillTabs';

export type TableChartView = 'table' | 'chart';

const VIEWS = [
  { key: 'table', label: '表格', icon: <TableIcon /> },
  { key: 'chart', label: '曲线', icon: <ChartSplineIcon /> },
] as const;

interface Props {
  viewMode: TableChartView;
  onChange: (viewMode: TableChartView) => void;
}

/** For the title bars of widgets that show their figures in two ways. */
export const TableChartViewTabs = ({ viewMode, onChange }: Props) => (
  <PillTabs
    items={VIEWS}
    activeKey={viewMode}
    onChange={onChange}
    className="rounded-md"
    tabClassName="h-5 rounded-sm px-2 text-2xs"
  />
);
