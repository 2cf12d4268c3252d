import type { DataTableVirtualization } from '@/components/data-table/DataTableBody';

/** A busy day has ten thousand orders: only the rows on the screen, and a few around them, are drawn. */
export const TRADING_TABLE_VIRTUALIZATION: DataTableVirtualization = {
  enabled: true,
  estimateRowHeight: 28,
  overscan: 8,
};
