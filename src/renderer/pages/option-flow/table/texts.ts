/*
 * Formats the numbers and times of an alert for display. The functions keep no state, and the
 * colour of a change is worked out together with its text so that both rest on the same value.
 */
import { formatNumber } from '@/shared-core/format/numbers';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { calculateOptionFlowDte, type OptionFlowItem } from '../alerts/option-flow-item';

export const NONE = '-';

export const formatOptionFlowTime = (time: string | undefined): string => time || NONE;

/** In units of ten thousand from there on: 1.23万 */
export function formatOptionFlowOpenInterest(lots: number): string {
  // 9999 stays 9999, while 12345 is divided to 1.2345 and shown as 1.23万.
  return lots >= 10_000 ? `${formatNumber(lots / 10_000, 2)}万` : formatNumber(lots, 0);
}

/**
 * Text is passed on as it came, with its own percent sign; parseFloat reads -8.25 from "-8.25%"
 * for the colour alone.
 */
const formatOptionFlowPctChange = (change: number | string) =>
  typeof change === 'string'
    ? { text: change, value: Number.parseFloat(change) }
    : { text: `${formatNumber(change, 2)}%`, value: change };

export function formatPctChangeDisplay(change: number | string): { text: string; color: string | undefined } {
  const { text, value } = formatOptionFlowPctChange(change);
  // Text that does not start with a number parses to NaN and gets no colour.
  return { text, color: Number.isFinite(value) ? getColorByParsedNumberSign(value) : undefined };
}

/** Whole days; nothing where the expiry is not known. */
export function formatOptionFlowDte({ dte, exp_date }: OptionFlowItem): string | undefined {
  // The ?? keeps a dte of 0 and computes from the expiry date just when dte is missing. Negative
  // days are raised to 0 before flooring, so -0.5 gives 0 and not -1.
  const days = dte ?? calculateOptionFlowDte(exp_date);
  return days === undefined ? undefined : `${Math.floor(Math.max(0, days))}天`;
}

export const formatPremium = (yuan: number): string => Math.round(yuan).toLocaleString('zh-CN');
