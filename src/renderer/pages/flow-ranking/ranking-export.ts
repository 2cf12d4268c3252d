/*
 * Exports the rows of the ranking under Chinese titles. For CSV, the figures that must not be
 * rounded are turned into text before they reach the exporter; other formats get the rows as they
 * are.
 */
import { createExporter } from '@/components/export/create-exporter';
import type { OptionRankingRow } from '@/http/flow/flow-contract';
import { type ExportFormat, useTableExport } from '../../shared/market-parts/export/use-table-export';

/**
 * The keys choose what is exported and in which order, the values are the headings. A field of the
 * row that is not listed here stays out of the file.
 */
const TITLES = {
  full_name: '期权合约',
  last_trade_price: '合约价格',
  ctnPct: '涨幅(%)',
  dte: '剩余时间',
  underlying_price: '标的价格',
  otmPct: '实虚值(%)',
  volume: '成交量',
  volume_value: '成交额',
  oi: '持仓量',
  prevOi: '昨持仓',
  oiChange: '增仓量',
  oiChangePct: '增仓率(%)',
  oiChangeVal: '增仓额',
  bid_percentage: '主动卖出比例(%)',
  ask_percentage: '主动买入比例(%)',
  mid_percentage: '中间价比例(%)',
  trade_at_bid: '在买价成交量',
  trade_at_ask: '在卖价成交量',
  trade_at_mid: '在中间价成交量',
} as const satisfies Partial<Record<keyof OptionRankingRow, string>>;

/**
 * The byte order mark lets spreadsheet programs recognise UTF-8, without which the Chinese titles
 * may be garbled.
 */
const rankingExporter = createExporter<object>({
  columnConfig: { include: Object.keys(TITLES), titleMap: TITLES },
  addBOM: true,
});

/** What the exporter may round to two decimals; prices have up to four, lots none. */
const IS_SHARE_OR_TIME = /Pct$|_percentage$|^dte$/;

/**
 * A price of 0.0628 becomes the text 0.0628, which no rounding touches. Null is passed on as it
 * is, or the cell would read null.
 */
const withExactFigures = (row: OptionRankingRow) =>
  Object.fromEntries(
    Object.entries(row).map(([field, value]) => [
      field,
      value === null || IS_SHARE_OR_TIME.test(field) ? value : String(value),
    ]),
  );

/** Exports the page that is shown. */
export function useRankingExport(rows: readonly OptionRankingRow[]) {
  const { exportRows, isExporting } = useTableExport({
    exporter: rankingExporter,
    fileName: '异动数据',
    sheetName: '异动排行',
  });
  const exportRanking = (format: ExportFormat) =>
    exportRows(format === 'csv' ? rows.map(withExactFigures) : rows, format);
  return { exportRanking, isExporting };
}
