import { create } from 'zustand';
import type { TableChartView } from '@/components/navigation/TableChartViewTabs';

/** Whether the option chain is a table or a smile, as long as the window lives. */
export const useViewModeStore = create<{
  readonly viewMode: TableChartView;
  readonly setViewMode: (viewMode: TableChartView) => void;
}>()((set) => ({
  viewMode: 'table',
  setViewMode: (viewMode) => set({ viewMode }),
}));
