import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { readList, recordsIn, toFigureOrNull, toTextOrNull } from '@/shared-core/records';
import { http } from '../client/api-client';
import { servicePath } from '../client/service-path';
import {
  FLOW_PATHS,
  type FlowColumnSetting,
  type FlowFilterContent,
  type OptionRankingRow,
  type RankingBody,
  type RankingReply,
  type SavedFlowFilter,
} from './flow-contract';

const DEFAULT_PAGE_SIZE = 50;

type Sorting = RankingBody['sortConfig'];
const MOST_TRADED: Sorting = [{ id: 'volume_value', desc: true }];
const LARGEST_RETURN: Sorting = [{ id: 'annualized_return_pct', desc: true }];

export interface RankingPage<Row = OptionRankingRow> extends RankingReply<Row> {
  page: number;
  pageSize: number;
}

async function getPage<Row extends object>(
  path: string,
  { conditions = [], keywords, page = 1, pageSize = DEFAULT_PAGE_SIZE, sortConfig }: Partial<RankingBody>,
  signal: AbortSignal,
): Promise<RankingPage<Row>> {
  const body: RankingBody = { conditions, keywords, page, pageSize, sortConfig };
  const reply = await http<Partial<RankingReply<Row>> | null>({ path, method: 'POST', body, signal });
  const data = recordsIn<Row>(reply?.data ?? []);
  // Rows that came are there, also when nobody counted them.
  const totalCount = toFiniteNumberOrNull(reply?.totalCount) ?? (page - 1) * pageSize + data.length;
  return { data, totalCount, page, pageSize };
}

const RANKING_TEXTS: ReadonlySet<string> = new Set<keyof OptionRankingRow>([
  ...(['contract_code', 'instrument', 'product_und', 'product_alias', 'sector', 'exchange'] as const),
  ...(['exp', 'full_name', 'optType'] as const),
]);

/** Every figure is a number, or null while it is not known; a row that names no contract is none. */
const readRankingRow = (row: Readonly<Record<string, unknown>>): OptionRankingRow | null => {
  const fields = Object.entries(row).map(([field, value]) => [
    field,
    RANKING_TEXTS.has(field) ? toTextOrNull(value) : toFigureOrNull(value),
  ]);
  const read: OptionRankingRow = Object.fromEntries(fields);
  return read.contract_code || read.instrument
    ? { ...read, product_alias: read.product_alias ?? read.product_und ?? '' }
    : null;
};

export const flowApi = {
  async getRankingPage({ sortConfig = MOST_TRADED, ...params }: Partial<RankingBody>, signal: AbortSignal) {
    const page = await getPage<OptionRankingRow>(FLOW_PATHS.ranking, { sortConfig, ...params }, signal);
    return { ...page, data: readList(page.data, readRankingRow) };
  },
  /** What the rows of a scanner hold is the scanner's own. */
  getScannerPage: (
    type: string,
    { sortConfig = LARGEST_RETURN, ...params }: Partial<RankingBody>,
    signal: AbortSignal,
  ) =>
    getPage<Record<string, unknown>>(
      servicePath(FLOW_PATHS.scanner, { type }),
      { sortConfig, ...params },
      signal,
    ),
  getSavedFilters: () => http<SavedFlowFilter[]>({ path: FLOW_PATHS.filters }),
  getColumnSettings: () => http<FlowColumnSetting[]>({ path: FLOW_PATHS.columnSettings }),
};

export const flowMutations = {
  saveFilter: (body: { name: string; filterData: FlowFilterContent }) =>
    http<SavedFlowFilter>({ path: FLOW_PATHS.filters, method: 'POST', body }),
  deleteFilter: (id: number) =>
    http({ path: servicePath(FLOW_PATHS.filter, { id: String(id) }), method: 'DELETE' }),
  saveColumnSettings: (columns: readonly FlowColumnSetting[]) =>
    http({ path: FLOW_PATHS.columnSettings, method: 'POST', body: { columns } }),
};
