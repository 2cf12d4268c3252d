import { formatNumber, formatNumberWithSign } from '@/shared-core/format/numbers';
import { isOiSymbolPresent, type OiSymbolRow } from './frame-rows';

export interface OiSummary {
  upCount: number;
  downCount: number;
  /** None while no product's is known, as those below. */
  increaseNotional: number | null;
  /** Zero or less. */
  decreaseNotional: number | null;
  stockNotional: number | null;
  presentCount: number;
}

/** Of those that are known and belong; none when nothing is known. */
function sum(values: readonly (number | null)[], belongs = (_value: number) => true): number | null {
  const known = values.filter((value) => value !== null);
  return known.length === 0 ? null : known.filter(belongs).reduce((total, value) => total + value, 0);
}

/** The market in a few figures. What stands still has neither risen nor fallen. */
export function selectSummary(rows: readonly OiSymbolRow[]): OiSummary {
  const changes = rows.map(({ chgPct }) => chgPct ?? 0);
  const flows = rows.map(({ oiChgNotional }) => oiChgNotional);
  return {
    upCount: changes.filter((change) => change > 0).length,
    downCount: changes.filter((change) => change < 0).length,
    increaseNotional: sum(flows, (flow) => flow > 0),
    decreaseNotional: sum(flows, (flow) => flow < 0),
    stockNotional: sum(rows.map(({ notional }) => notional)),
    presentCount: rows.filter(isOiSymbolPresent).length,
  };
}

const YI = 1e8;

/** Yuan as a number of 亿 with one decimal. */
export const toYi = (yuan: number): string => formatNumber(yuan / YI, 1, 1);

const MISSING = '--';
const signedYi = (yuan: number | null) => (yuan === null ? MISSING : formatNumberWithSign(toYi(yuan)));

export const formatOiSummaryYi = (summary: OiSummary) => ({
  increase: signedYi(summary.increaseNotional),
  decrease: signedYi(summary.decreaseNotional),
  stock: summary.stockNotional === null ? MISSING : toYi(summary.stockNotional),
});
