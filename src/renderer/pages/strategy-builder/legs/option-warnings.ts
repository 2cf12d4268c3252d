import { isFiniteNumber } from '@/shared-core/format/numbers';

/** What the warnings read of an option leg. */
export interface QuotedOption {
  readonly quote: { readonly bid?: number; readonly ask?: number; readonly oi?: number };
}

const isQuoted = (price: number | undefined): price is number => isFiniteNumber(price) && price !== 0;

const isQuoteMissing = ({ quote }: QuotedOption) => !isQuoted(quote.bid) || !isQuoted(quote.ask);

function hasWideSpread({ quote: { bid, ask } }: QuotedOption): boolean {
  if (!isQuoted(bid) || !isQuoted(ask)) return false;
  const spread = ask - bid;
  return spread >= 0.1 && spread / ((bid + ask) / 2) >= 0.1;
}

const isLowOpenInterest = ({ quote }: QuotedOption) => (quote.oi ?? 0) < 10;

const WARNINGS = [
  [isQuoteMissing, '缺少买方或卖方报价'],
  [hasWideSpread, '买卖价差较大'],
  [isLowOpenInterest, '持仓量较低'],
] as const;

/** Why an option may be hard to trade at the price shown. */
export function getOptionWarnings(option: QuotedOption | null | undefined): string[] {
  return option ? WARNINGS.filter(([applies]) => applies(option)).map(([, text]) => text) : [];
}

export const hasOptionWarnings = (option: QuotedOption | null | undefined): boolean =>
  getOptionWarnings(option).length > 0;

export const getOptionWarningMessage = (option: QuotedOption | null | undefined): string =>
  getOptionWarnings(option).join(', ');
