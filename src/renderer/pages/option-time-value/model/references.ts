import type { TimeValueContract } from '@/http/time-value/time-value-contract';
import { HOUR_MS, MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import { black76, implied, intrinsicValue, LARGEST_VOLATILITY } from './black76';
import { time } from './texts';
import { inputs, isValidTime, positive, type SnapshotTimes, type ValuationInputs } from './valuation-inputs';

type Basis = 'mid' | 'last' | 'bid' | 'ask' | 'published_iv' | 'chain_iv' | 'assumed_iv';

interface Amounts {
  /** Points. */
  readonly price: number;
  /** Yuan that one contract is worth beyond its exercise. */
  readonly timeValue: number;
  /** What one sold contract gains in theory, and after how many hours: at most until its expiry. */
  readonly decay1h: number;
  readonly decay24h: number;
  readonly hours1h: number;
  readonly hours24h: number;
}

/** What a contract is worth in theory, and on what that rests. */
export interface TimeValueReference {
  readonly contract: TimeValueContract;
  readonly basis: Basis | undefined;
  readonly label: string;
  /** It rests on less than a good live quote of both sides. */
  readonly approximate: boolean;
  /** It starts from an old quote. */
  readonly historical: boolean;
  readonly inputs: ValuationInputs | undefined;
  readonly iv: number | undefined;
  readonly amounts: Amounts | undefined;
  /** The contracts whose volatility was borrowed. */
  readonly donors: readonly string[];
  readonly notes: readonly string[];
}

const LABELS: Readonly<Record<Exclude<Basis, 'assumed_iv'>, string>> = {
  mid: '双边中价',
  last: '最新成交参考',
  bid: '买一参考',
  ask: '卖一参考',
  published_iv: '已有波动率估值',
  chain_iv: '参考同月合约波动率',
};

/** Quotes further apart than this say nothing of each other. */
const CHAIN_WINDOW_MS = 5 * MINUTE_MS;
const HISTORICAL_AFTER_MS = 2 * MINUTE_MS;
const HOUR_SECONDS = HOUR_MS / SECOND_MS;

interface Draft {
  contract: TimeValueContract;
  inputs: ValuationInputs | undefined;
  basis: Basis | undefined;
  iv: number | undefined;
  donors: string[];
  notes: string[];
}

/** Prices of a contract, the most telling first. */
function candidates({ bid, ask, last_price, last_observed_at, observed_at }: TimeValueContract) {
  const list: { basis: Basis; price: number; at: string | null }[] = [];
  if (positive(bid) && positive(ask) && ask >= bid) {
    list.push({ basis: 'mid', price: (bid + ask) / 2, at: observed_at });
  }
  if (positive(last_price)) list.push({ basis: 'last', price: last_price, at: last_observed_at });
  if (positive(bid)) list.push({ basis: 'bid', price: bid, at: observed_at });
  if (positive(ask)) list.push({ basis: 'ask', price: ask, at: observed_at });
  return list;
}

function draftOf(
  contract: TimeValueContract,
  peers: readonly TimeValueContract[],
  meta: SnapshotTimes,
): Draft {
  const notes: string[] = [];
  const given = inputs(contract, peers, meta, notes);
  const draft: Draft = { contract, inputs: given, basis: undefined, iv: undefined, donors: [], notes };
  const prices = candidates(contract);
  if (given) {
    for (const { basis, price, at } of prices) {
      if (!at || !isValidTime(at, meta) || !(time(at) < time(given.expiry))) continue;
      const moved = { ...given, asof: at, seconds: (time(given.expiry) - time(at)) / SECOND_MS };
      const iv = implied(price, moved, moved.seconds);
      if (iv === undefined) continue;
      Object.assign(draft, { inputs: moved, basis, iv });
      break;
    }
    const published = contract.metrics?.iv;
    if (draft.iv === undefined && positive(published) && published <= LARGEST_VOLATILITY) {
      Object.assign(draft, { basis: 'published_iv', iv: published });
    }
  }
  if (prices.length > 0 && draft.iv === undefined) notes.push('本档报价不能稳定反解IV，改用模型参考价');
  if (contract.freshness === 'stale') notes.push('原始行情已过期，仅作历史参考');
  if (contract.market_state === 'closed') notes.push('休市快照，不是当前可成交报价');
  if (contract.issues.includes('time_value_below_spread')) notes.push('时间价值较小，易受买卖价差影响');
  if (contract.issues.includes('wide_spread')) notes.push('买卖价差较宽，参考精度较低');
  return draft;
}

/** A volatility between those of the neighbouring strikes, as variances blend. */
function borrow(draft: Draft, lenders: readonly Draft[]): Pick<Draft, 'iv' | 'donors'> | undefined {
  const own = draft.inputs!;
  const fitting = lenders.filter(
    ({ contract, inputs: other }) =>
      contract !== draft.contract &&
      contract.series === draft.contract.series &&
      contract.exchange === draft.contract.exchange &&
      other!.expiry === own.expiry &&
      other!.forward === own.forward &&
      Math.abs(time(other!.asof) - time(own.asof)) <= CHAIN_WINDOW_MS,
  );
  const alike = fitting.filter(({ contract }) => contract.cp === own.cp);
  const pool = (alike.length > 0 ? alike : fitting).toSorted((a, b) => a.contract.strike - b.contract.strike);
  const lower = pool.findLast(({ contract }) => contract.strike <= own.strike);
  const upper = pool.find(({ contract }) => contract.strike >= own.strike);
  if (lower && upper && lower.contract.strike !== upper.contract.strike) {
    const share = (own.strike - lower.contract.strike) / (upper.contract.strike - lower.contract.strike);
    return {
      iv: Math.sqrt(lower.iv! ** 2 * (1 - share) + upper.iv! ** 2 * share),
      donors: [lower.contract.contract_id, upper.contract.contract_id],
    };
  }
  const only = lower ?? upper;
  return only && { iv: only.iv, donors: [only.contract.contract_id] };
}

function amountsOf(given: ValuationInputs, iv: number): Amounts | undefined {
  const { seconds, multiplier } = given;
  const price = black76(given, seconds, iv);
  const [hours1h, hours24h] = [1, 24].map((hours) => Math.min(seconds / HOUR_SECONDS, hours)) as [
    number,
    number,
  ];
  const decay = (hours: number) => (price - black76(given, seconds - hours * HOUR_SECONDS, iv)) * multiplier;
  const timeValue = Math.max(price - intrinsicValue(given), 0) * multiplier;
  const amounts = { price, timeValue, decay1h: decay(hours1h), decay24h: decay(hours24h), hours1h, hours24h };
  return Object.values(amounts).every(Number.isFinite) ? amounts : undefined;
}

function finish(draft: Draft, meta: SnapshotTimes, assumedIv: number): TimeValueReference {
  const { contract, inputs: given, basis, iv } = draft;
  const isOld = given !== undefined && time(meta.served_at) - time(given.asof) > HISTORICAL_AFTER_MS;
  const historical = contract.freshness === 'stale' || isOld;
  const isGood =
    basis === 'mid' &&
    contract.eligible &&
    contract.quality_status === 'ok' &&
    contract.freshness === 'realtime' &&
    contract.market_state === 'open' &&
    !historical;
  const reference = { ...draft, approximate: !isGood, historical };
  if (!given || !basis || iv === undefined) {
    return { ...reference, label: '基础参数待补', amounts: undefined };
  }
  const amounts = amountsOf(given, iv);
  if (!amounts) {
    const notes = [...draft.notes, '输入导致模型金额超出数值范围，未显示无穷大或无效金额'];
    return { ...reference, notes, label: '基础参数待核对', amounts };
  }
  const assumed = `假设年化波动率 ${Number((assumedIv * 100).toFixed(2))}%`;
  return { ...reference, label: basis === 'assumed_iv' ? assumed : LABELS[basis], amounts };
}

/** Values all contracts of a month. Where a quote tells no volatility, those of the same month do, or `assumedIv`. */
export function buildReferences(
  contracts: readonly TimeValueContract[],
  meta: SnapshotTimes,
  assumedIv = 0.2,
): TimeValueReference[] {
  if (!positive(assumedIv) || assumedIv > LARGEST_VOLATILITY) {
    throw new RangeError('假设波动率须大于0且不超过800%');
  }
  const months = new Map<string, TimeValueContract[]>();
  const monthOf = ({ series, exchange }: TimeValueContract) => `${series} ${exchange}`;
  for (const contract of contracts) {
    months.set(monthOf(contract), [...(months.get(monthOf(contract)) ?? []), contract]);
  }
  const drafts = contracts.map((contract) => draftOf(contract, months.get(monthOf(contract))!, meta));
  // What is borrowed is never lent on.
  const lenders = drafts.filter(({ iv }) => positive(iv));
  for (const draft of drafts) {
    if (!draft.inputs || draft.iv !== undefined) continue;
    const borrowed = borrow(draft, lenders);
    Object.assign(
      draft,
      borrowed ? { ...borrowed, basis: 'chain_iv' } : { iv: assumedIv, basis: 'assumed_iv' },
    );
  }
  return drafts.map((draft) => finish(draft, meta, assumedIv));
}

interface CurvePoint {
  readonly elapsed_hours: number;
  readonly time_value_cny_per_lot: number;
}

const CURVE_STEPS = 48;

/** How a contract's time value melts from its quote until it expires. */
export function referenceCurve({ inputs: given, iv, amounts }: TimeValueReference): CurvePoint[] {
  if (!given || iv === undefined || !amounts) return [];
  const intrinsic = intrinsicValue(given);
  return Array.from({ length: CURVE_STEPS + 1 }, (_, step) => {
    const remaining = given.seconds * (1 - step / CURVE_STEPS);
    return {
      elapsed_hours: (given.seconds - remaining) / HOUR_SECONDS,
      time_value_cny_per_lot: Math.max(black76(given, remaining, iv) - intrinsic, 0) * given.multiplier,
    };
  });
}
