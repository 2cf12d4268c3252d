import type { InfoRateIndicator } from '@/ctp-trading/records/info-rate';
import type { SaveThresholdsResult } from '@/ctp-trading/requests/thresholds';

/** The counts that users may set a limit for; the gateway knows more. */
export const THRESHOLD_INDICATORS = [
  { value: 'order_count', label: '委托笔数' },
  { value: 'cancel_count', label: '撤单笔数' },
] as const satisfies readonly { value: InfoRateIndicator; label: string }[];

export const UI_INDICATORS: ReadonlySet<string> = new Set(THRESHOLD_INDICATORS.map(({ value }) => value));

/** Two rules with one key are the same rule. */
export function keyOf(exchangeId: string, productId: string, indicator: string): string {
  return `${exchangeId}|${productId}|${indicator}`;
}

export const makeDraftId = (): string => crypto.randomUUID();

/** The first few failures of a save, on one line. */
export function formatThresholdFailures(failures: SaveThresholdsResult['failures']): string {
  return failures
    .slice(0, 3)
    .map(({ kind, instrumentId, indicator, message }) => `[${kind}] ${instrumentId}/${indicator}: ${message}`)
    .join('；');
}

/** A select's list lies outside of the dialog that holds the select: a press there is none outside the dialog. */
export function isSelectPortalTarget(target: EventTarget | null | undefined): boolean {
  if (!(target instanceof Element)) return false;
  return target.closest('[data-slot="select-content"], [data-slot="select-trigger"]') !== null;
}
