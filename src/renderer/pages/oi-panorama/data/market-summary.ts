import { formatNumber, formatNumberWithSign } from '@/shared-core/format/numbers';
import { isOiSymbolPresent, type OiSymbolRow } from './frame-rows';

export interface OiSummary {
  upCount: number;
  downCount: number;
  increaseNotional: number;
  /** Zero or less. */
  decreaseNotional: number;
  stockNotional: number;
  presentCount: number;
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);

/** The market in a few figures. What stands still has neither risen nor fallen. */
export function selectSummary(rows: readonly OiSymbolRow[]): OiSummary {
  const changes = rows.map(({ chgPct }) => chgPct ?? 0);
  const flows = rows.map(({ oiChgNotional }) => oiChgNotional ?? 0);
  return {
    upCount: changes.filter((change) => change > 0).length,
    downCount: changes.filter((change) => change < 0).length,
    increaseNotional: sum(flows.filter((flow) => flow > 0)),
    decreaseNotional: sum(flows.filter((flow) => flow < 0)),
    stockNotional: sum(rows.map(({ notional }) => notional ?? 0)),
    presentCount: rows.filter(isOiSymbolPresent).length,
  };
}

const YI = 1e8;

/** Yuan as a number of 亿 with one decimal. */
export const toYi = (yuan: number): string => formatNumber(yuan / YI, 1, 1);

export const formatOiSummaryYi = (summary: OiSummary) => ({
  increase: formatNumberWithSign(toYi(summary.increaseNotional)),
  decrease: formatNumberWithSign(toYi(summary.decreaseNotional)),
  stock: toYi(summary.stockNotional),
});
