import { type SymbolSearch, tradingViewApi } from '@/http/charts/chart-api';
import type { SymbolInfoRecord } from '@/http/charts/charts-contract';

export const TRADINGVIEW_EXCHANGES = [
  { value: '', name: '所有交易所' },
  { value: 'SHFE', name: '上海期货交易所' },
  { value: 'DCE', name: '大连商品交易所' },
  { value: 'CZCE', name: '郑州商品交易所' },
  { value: 'INE', name: '上海国际能源交易中心' },
  { value: 'GFEX', name: '广州期货交易所' },
  { value: 'CFFEX', name: '中国金融期货交易所' },
  { value: 'SHSE', name: '上海证券交易所' },
  { value: 'SZSE', name: '深圳证券交易所' },
] as const;

const ETF_EXCHANGES: ReadonlySet<string> = new Set(['SHSE', 'SZSE']);
/** Those that the trading front knows. */
export const CTP_EXCHANGES = TRADINGVIEW_EXCHANGES.filter(({ value }) => !ETF_EXCHANGES.has(value));

export const SYMBOL_TYPES = [
  { value: 'future', name: '期货' },
  { value: 'option', name: '期权' },
  { value: 'fund', name: '基金' },
] as const;

const PAGE_SIZE = 50;

export interface SymbolQuery {
  readonly text: string;
  /** Empty: all. */
  readonly exchange: string;
  readonly type: string;
  /** Only what can be traded at the futures exchanges. */
  readonly ctpCatalogOnly: boolean;
}

async function searchPage(
  { text, exchange, type }: SymbolQuery,
  signal: AbortSignal | undefined,
): Promise<SymbolInfoRecord[]> {
  const wanted: Record<string, string> = { search: text, exchange, symbolType: type };
  const given = Object.entries(wanted).filter(([, value]) => value !== '');
  const params: SymbolSearch = { ...Object.fromEntries(given), page: 1, pageSize: PAGE_SIZE };
  return (await tradingViewApi.searchSymbols(params, signal)).data;
}

const byName = ({ name: one = '' }: SymbolInfoRecord, { name: other = '' }: SymbolInfoRecord) =>
  one < other ? -1 : one > other ? 1 : 0;

/** The contract whose code was typed, then those of a product whose code it was; the others as they come. */
function bestFirst(rows: readonly SymbolInfoRecord[], text: string): SymbolInfoRecord[] {
  const code = text.toUpperCase();
  const rankOf = ({ ticker }: SymbolInfoRecord) => {
    if (ticker.toUpperCase() === code) return 0;
    return /^[A-Z]+/i.exec(ticker)?.[0].toUpperCase() === code ? 1 : 2;
  };
  return rows.toSorted((one, other) => rankOf(one) - rankOf(other));
}

/** What a chart can show, the best match first. */
export async function searchSymbols(query: SymbolQuery, signal?: AbortSignal): Promise<SymbolInfoRecord[]> {
  return bestFirst(await findSymbols(query, signal), query.text).slice(0, PAGE_SIZE);
}

async function findSymbols(query: SymbolQuery, signal?: AbortSignal): Promise<SymbolInfoRecord[]> {
  const { exchange, type, ctpCatalogOnly } = query;
  if (ctpCatalogOnly && ETF_EXCHANGES.has(exchange)) return [];
  if (!ctpCatalogOnly || exchange || type !== 'option') {
    const rows = await searchPage(query, signal);
    return ctpCatalogOnly ? rows.filter((row) => !ETF_EXCHANGES.has(row.exchange)) : rows;
  }
  // Sorted by code, the first page of all exchanges would hold options on funds alone.
  const exchanges = CTP_EXCHANGES.map(({ value }) => value).filter(Boolean);
  const pages = await Promise.allSettled(
    exchanges.map((one) => searchPage({ ...query, exchange: one }, signal)),
  );
  if (pages.every(({ status }) => status === 'rejected')) throw new Error('品种搜索失败');
  return pages.flatMap((page) => (page.status === 'fulfilled' ? page.value : [])).sort(byName);
}
