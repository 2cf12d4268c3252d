/*
 * Builds the footer row from the totals of the rows, keyed by column id. The count of rows stands
 * under tradeId, the pinned column.
 */
import type { DataTableFooterRow } from '@/components/data-table/DataTableFooter';
import { AmountCell } from '../shared/AmountCell';
import { type TradeRow, totalTrades } from './trade-row';

export function createTradesFooter(rows: readonly TradeRow[]): DataTableFooterRow {
  const { volume, commission, closeProfit, closeProfitByTrade } = totalTrades(rows);
  // A total of null means that no row had a value and shows a dash; a real 0 still goes to
  // AmountCell.
  const amount = (value: number | null, signed: boolean) =>
    value === null ? (
      <span className="text-muted-foreground">-</span>
    ) : (
      <AmountCell value={value} signed={signed} />
    );
  return {
    values: {
      tradeId: `合计 ${rows.length} 条`,
      volume,
      commission: amount(commission, false),
      closeProfit: amount(closeProfit, true),
      closeProfitByTrade: amount(closeProfitByTrade, true),
    },
  };
}
