import { createExporter } from '@/components/export/create-exporter';
import { formatPercentageValue, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { type ExportFormat, useTableExport } from '../../../shared/market-parts/export/use-table-export';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';
import { type MarketRow, mapLiveMarketRows } from '../data/live-market';
import type { MarketSorting } from '../settings';
import { DESKTOP_COLUMNS } from '../table/columns';
import { sortMarketRows } from '../table/live-sort';

/** The columns of the table, titled as there; the contract in columns of its own. */
const TITLES: Readonly<Record<string, string>> = {
  product_alias: '品种',
  prodUnd: '代码',
  exp: '主力月份',
  ...Object.fromEntries(
    DESKTOP_COLUMNS.filter(({ accessorKey, id }) => accessorKey && id !== 'product_alias').map(
      ({ id, label }) => [id, label],
    ),
  ),
  expiry_date: '到期日',
};

const marketExporter = createExporter<object>({
  columnConfig: { include: Object.keys(TITLES), titleMap: TITLES },
  addBOM: true,
});

export function useMarketExport(
  rows: readonly MarketRow[],
  sorting: MarketSorting | null,
  priceDecimals: (row: MarketRow) => number | undefined,
) {
  const { exportRows, isExporting } = useTableExport({
    exporter: marketExporter,
    fileName: '市场数据',
    sheetName: '市场数据',
  });
  const exportMarketData = (format: ExportFormat) => {
    const exported = mapLiveMarketRows(sortMarketRows(rows, sorting)).map((row) => {
      const change = toFiniteNumberOrNull(row.ctn);
      const price = isUsablePrice(row.price) ? row.price : null;
      const decimals = priceDecimals(row);
      return {
        ...row,
        price,
        ctn: change === null ? null : formatPercentageValue(change),
        // The exporter would write every number with two decimals.
        ...(format === 'csv' && {
          price: decimals === undefined ? String(price ?? '') : price?.toFixed(decimals),
          valphaT: row.valphaT?.toFixed(3),
        }),
      };
    });
    return exportRows(exported, format);
  };
  return { exportMarketData, isExporting };
}
