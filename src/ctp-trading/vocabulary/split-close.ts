import { normalizeCode } from './parse';

/** Where today's lots and earlier ones are closed by different orders. */
const EXCHANGES_WITH_SPLIT_CLOSE: ReadonlySet<string> = new Set(['SHFE', 'INE']);

export const hasSplitClose = (exchangeId: string | undefined): boolean =>
  EXCHANGES_WITH_SPLIT_CLOSE.has(normalizeCode(exchangeId));
