import { ChartSplineIcon, TableIcon } from 'lucide-react';
import { PillTabs } from './PillTabs';

export type TableChartView = 'table' | 'chart';

/** A narrow title bar has room for the pictures alone. */
const Label = ({ children }: { children: string }) => (
  <span className="@max-[27rem]/titlebar:sr-only">{children}</span>
);

const VIEWS = [
  { key: 'table', title: '表格', label: <Label>表格</Label>, icon: <TableIcon /> },
  { key: 'chart', title: '曲线', label: <Label>曲线</Label>, icon: <ChartSplineIcon /> },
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
