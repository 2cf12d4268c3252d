/*
 * Turns threshold rules into editable rows and complete rows back into a template. Rows are built
 * from the template and the watched rules together, one for each key of exchange, product and
 * indicator. readDraftRow alone decides whether a row is complete, and both the validation and the
 * template builder rely on it. The builder skips what it cannot read, so a caller that must not
 * lose a half-filled row validates first.
 */
import {
  type InfoRateIndicator,
  type ProductThresholdConfig,
  THRESHOLD_OPERATORS,
  type ThresholdEntry,
  type ThresholdOperator,
  type ThresholdRule,
} from '@/ctp-trading/records/info-rate';
import { keyOf, makeDraftId, UI_INDICATORS } from './threshold-rules';

/** One line of the dialog; what is not chosen yet is empty. */
export interface ThresholdDraftRow {
  /**
   * Names the line while it is edited. The rule's key cannot do that, as it changes with the
   * fields.
   */
  readonly id: string;
  readonly exchangeId: string;
  readonly productId: string;
  readonly indicator: InfoRateIndicator | '';
  readonly op: ThresholdOperator | '';
  /** As typed. */
  readonly threshold: string;
}

type DraftRule = Pick<ThresholdRule, 'exchangeId' | 'productId' | 'indicator' | 'op' | 'threshold'>;

const byKey = new Intl.Collator('zh-CN');

/** What the account's template says, and over it what the gateway really watches. */
export function buildDraftRowsFromRules(
  rules: readonly ThresholdRule[],
  localConfig: ProductThresholdConfig,
): ThresholdDraftRow[] {
  const saved = Object.entries(localConfig).flatMap(([exchangeId, products]) =>
    Object.entries(products).flatMap(([productId, entries]) =>
      Object.entries(entries).map(([indicator, entry]): DraftRule => {
        return { exchangeId, productId, indicator: indicator as InfoRateIndicator, ...entry };
      }),
    ),
  );
  // A disabled rule is dropped here, so it cannot replace the template's entry of the same key.
  const watched = rules.filter(({ enabled, exchangeId, productId }) => enabled && exchangeId && productId);
  const rows = new Map<string, ThresholdDraftRow>();
  // The template comes first because a later entry replaces an earlier one in the map: a template
  // limit of 1 and a watched limit of 5 under one key show as 5. Rules for several instruments of
  // one product also end as a single row, with the values of the last.
  for (const { exchangeId, productId, indicator, op, threshold } of [...saved, ...watched]) {
    if (!UI_INDICATORS.has(indicator)) continue;
    const row = { id: makeDraftId(), exchangeId, productId, indicator, op, threshold: String(threshold) };
    rows.set(keyOf(exchangeId, productId, indicator), row);
  }
  return [...rows].sort(([one], [other]) => byKey.compare(one, other)).map(([, row]) => row);
}

interface CompleteRow extends DraftRule {
  readonly key: string;
}

/** A row as a rule, or nothing while it is none. */
export function readDraftRow(row: ThresholdDraftRow): CompleteRow | null {
  const { exchangeId, productId, indicator, op } = row;
  // An empty text becomes 0 and fails the test for a positive number; 2.5 fails the one for a
  // whole number.
  const threshold = Number(row.threshold);
  const isWhole = Number.isInteger(threshold) && threshold > 0;
  if (!exchangeId || !productId || !indicator || !THRESHOLD_OPERATORS.some((known) => known === op))
    return null;
  if (!isWhole || op === '') return null;
  return { exchangeId, productId, indicator, op, threshold, key: keyOf(exchangeId, productId, indicator) };
}

/** What is wrong with the rows, or nothing. */
export function validateThresholdDraftRows(rows: readonly ThresholdDraftRow[]): string | undefined {
  const keys = new Set<string>();
  for (const row of rows) {
    const rule = readDraftRow(row);
    if (!rule) return '请完整填写交易所、品种、指标、条件，并输入正整数阈值';
    // Operator and threshold are not part of the key, so "> 9" and "< 9" for the same product and
    // indicator clash.
    if (keys.has(rule.key)) return '同一交易所、品种、指标只允许配置一条规则';
    keys.add(rule.key);
  }
  return undefined;
}

export function buildProductThresholdConfigFromDraft(
  rows: readonly ThresholdDraftRow[],
): ProductThresholdConfig {
  const config: Record<string, Record<string, Record<string, ThresholdEntry>>> = {};
  for (const row of rows) {
    const rule = readDraftRow(row);
    if (!rule) continue;
    const { exchangeId, productId, indicator, op, threshold } = rule;
    config[exchangeId] ??= {};
    const products = config[exchangeId];
    // The spread keeps the product's other indicators: order_count followed by cancel_count leaves
    // both. For a repeated key the later row wins.
    products[productId] = { ...products[productId], [indicator]: { op, threshold } };
  }
  return config;
}
