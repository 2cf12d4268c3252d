import { isRecord, readFields, toFigureOrNull, toTextOrNull } from '@/shared-core/records';
import type {
  TimeValueContract,
  TimeValueMonthSummary,
  TimeValuePoint,
  TimeValueSummary,
} from './time-value-contract';

type Fields = Readonly<Record<string, unknown>>;

const toRecord = (value: unknown): Fields => (isRecord(value) ? value : {});

export function readPoint(point: Fields): TimeValuePoint | null {
  const { series, symbol, name, exchange } = readFields(
    point,
    ['series', 'symbol', 'name', 'exchange'],
    toTextOrNull,
  );
  if (series === null || symbol === null) return null;
  const figures = readFields(point, ['x', 'value'], toFigureOrNull);
  return { ...figures, series, symbol, name: name ?? symbol, exchange: exchange ?? '' };
}

export function readSummary(summary: unknown): TimeValueSummary {
  const { coverage, metrics, observation_range } = toRecord(summary);
  return {
    ...readFields(summary, ['variety_count', 'series_count'], toFigureOrNull),
    coverage: readFields(coverage, ['known_contracts', 'eligible_contracts'], toFigureOrNull),
    metrics: readFields(metrics, ['time_value_cny'], toFigureOrNull),
    observation_range: readFields(observation_range, ['max'], toTextOrNull),
  };
}

const MONTH_METRICS = ['decay_24h_pct', 'time_value_cny', 'decay_1h_cny', 'decay_24h_cny'] as const;
const MONTH_COUNTS = ['weighted_contracts', 'eligible_contracts', 'known_contracts'] as const;

export function readMonthSummary(summary: unknown): TimeValueMonthSummary {
  const { coverage, metrics } = toRecord(summary);
  const issues = Object.entries(toRecord(toRecord(coverage).issue_counts)).map(
    ([code, count]) => [code, toFigureOrNull(count) ?? 0] as const,
  );
  return {
    ...readFields(summary, ['freshness', 'expiry_at', 'valuation_asof'], toTextOrNull),
    ...readFields(summary, ['dte_calendar_now', 'dte_trading_now'], toFigureOrNull),
    metrics: readFields(metrics, MONTH_METRICS, toFigureOrNull),
    coverage: {
      ...readFields(coverage, [...MONTH_COUNTS, 'eligible_fraction'], toFigureOrNull),
      issue_counts: Object.fromEntries(issues),
    },
  };
}

const CONTRACT_FIGURES = ['bid', 'ask', 'last_price', 'forward', 'multiplier', 'rate'] as const;
const CONTRACT_TIMES = ['last_observed_at', 'observed_at', 'forward_observed_at', 'expiry_at'] as const;
const CONTRACT_STATES = ['freshness', 'market_state', 'quality_status', 'moneyness'] as const;

/** An option is named by its month, its strike and its right. */
export function readContract(contract: Fields): TimeValueContract | null {
  const { contract_id, series } = readFields(contract, ['contract_id', 'series'], toTextOrNull);
  const { cp, issues } = contract;
  const strike = toFigureOrNull(contract.strike);
  if (contract_id === null || series === null || strike === null || (cp !== 'C' && cp !== 'P')) return null;
  return {
    ...readFields(contract, CONTRACT_FIGURES, toFigureOrNull),
    ...readFields(contract, CONTRACT_TIMES, toTextOrNull),
    ...readFields(contract, CONTRACT_STATES, toTextOrNull),
    ...{ contract_id, series, strike, cp },
    instrument: toTextOrNull(contract.instrument),
    exchange: toTextOrNull(contract.exchange) ?? '',
    metrics: readFields(contract.metrics, ['iv'], toFigureOrNull),
    issues: Array.isArray(issues) ? issues : [],
    eligible: contract.eligible === true,
  };
}
