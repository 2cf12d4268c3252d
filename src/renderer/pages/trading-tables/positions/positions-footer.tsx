import { useStore } from 'zustand';
import type { DataTableFooterRow } from '@/components/data-table/DataTableFooter';
import { CapitalRatioCell } from './CapitalRatioCell';
import type { FooterLiveStore, FooterTotals } from './footer-live';
import type { PositionRow } from './model/position-row';
import { TotalText } from './PositionFigure';

function FooterTotal({ store, field }: { store: FooterLiveStore; field: keyof FooterTotals }) {
  const value = useStore(store, (totals) => totals[field]);
  return <TotalText field={field} value={value} />;
}

export function createPositionsFooter(
  rows: readonly PositionRow[],
  store: FooterLiveStore,
): DataTableFooterRow {
  const sum = (field: 'position' | 'ydPosition' | 'todayPosition' | 'useMargin') =>
    rows.reduce((total, row) => total + row[field], 0);
  const live = (field: keyof FooterTotals) => <FooterTotal store={store} field={field} />;
  return {
    values: {
      instrument: `合计 ${rows.length} 条`,
      position: sum('position'),
      ydPosition: sum('ydPosition'),
      todayPosition: sum('todayPosition'),
      positionProfit: live('positionProfit'),
      floatingProfit: live('floatingProfit'),
      marketValue: live('marketValue'),
      useMargin: sum('useMargin').toFixed(2),
      capitalRatio: <CapitalRatioCell useMargin={sum('useMargin')} />,
    },
  };
}
