import type { SessionSymbolInfo } from '../calendar/symbol-window';

/** YYMM of an expiry month or date that begins with its year. */
export function parseExpiryToYyMm(expiry: string | number | null | undefined): string | null {
  const digits = String(expiry ?? '').replace(/\D/g, '');
  if (digits.length === 4) return digits;
  if (digits.length < 6) return null;
  return digits.startsWith('20') ? digits.slice(2, 6) : digits.slice(0, 4);
}

/** The names under which the chart service may know the underlying of that month. */
export function buildTimeSeriesSymbolCandidates(symbol?: string | null, expiry?: string | null): string[] {
  const base = symbol?.trim() ?? '';
  if (base === '') return [];
  const months = [expiry?.trim(), parseExpiryToYyMm(expiry), ''];
  return [
    ...new Set(months.filter((month) => month !== undefined && month !== null).map((month) => base + month)),
  ];
}

export async function fetchTimeSeriesSessionSymbolInfo<T extends SessionSymbolInfo>(
  symbol: string | null | undefined,
  expiry: string | null | undefined,
  lookUp: (symbol: string) => Promise<T | null | undefined>,
): Promise<T> {
  const candidates = buildTimeSeriesSymbolCandidates(symbol, expiry);
  if (candidates.length === 0) throw new Error('无法构建 symbolInfo 查询参数');
  for (const candidate of candidates) {
    const info = await lookUp(candidate).catch(() => null);
    if (info?.session) return info;
  }
  throw new Error('获取 symbolInfo 失败或 session 不可用');
}
