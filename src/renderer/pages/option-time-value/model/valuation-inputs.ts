import type { TimeValueContract, TimeValueMeta } from '@/http/time-value/time-value-contract';
import { SECOND_MS } from '@/shared-core/clock';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { PricedContract } from './black76';
import { time } from './texts';

export interface ValuationInputs extends PricedContract {
  readonly seconds: number;
  readonly multiplier: number;
  /** From when the time is counted, and until when. */
  readonly asof: string;
  readonly expiry: string;
}

export type SnapshotTimes = Pick<TimeValueMeta, 'served_at' | 'generated_at'>;

const DEFAULT_RATE = 0.02;
const CLOCK_TOLERANCE_MS = 5 * SECOND_MS;

export const positive = (value: unknown): value is number => isFiniteNumber(value) && value > 0;

/** A quote from after its snapshot is none. */
export const isValidTime = (text: string | null | undefined, { served_at }: SnapshotTimes) =>
  time(text) <= time(served_at) + CLOCK_TOLERANCE_MS;

/** The value that all agree on. */
function common<V>(values: readonly V[]): V | undefined {
  return new Set(values).size === 1 ? values[0] : undefined;
}

/**
 * What a contract's value rests on; whatever it lacks comes from the contracts of its month, `peers`, and is told in
 * `notes`.
 */
export function inputs(
  row: TimeValueContract,
  peers: readonly TimeValueContract[],
  meta: SnapshotTimes,
  notes: string[],
): ValuationInputs | undefined {
  const asof = [row.observed_at, meta.generated_at].find((text) => isValidTime(text, meta)) ?? undefined;
  const hasExpiry = Number.isFinite(time(row.expiry_at));
  const known = peers.map(({ expiry_at }) => expiry_at).filter((text) => Number.isFinite(time(text)));
  const expiry = (hasExpiry ? row.expiry_at : common(known)) ?? undefined;
  const sameExpiry = peers.filter(({ expiry_at }) => expiry_at === expiry);

  const lender = positive(row.forward)
    ? undefined
    : sameExpiry
        .filter((peer) => positive(peer.forward) && isValidTime(peer.forward_observed_at, meta))
        .reduce<TimeValueContract | undefined>(
          (latest, peer) =>
            latest && time(latest.forward_observed_at) >= time(peer.forward_observed_at) ? latest : peer,
          undefined,
        );
  const forward = lender?.forward ?? row.forward;
  const multiplier = positive(row.multiplier)
    ? row.multiplier
    : common(sameExpiry.map((peer) => peer.multiplier).filter(positive));

  if (lender) notes.push(`标的参考价来自同月合约 ${lender.instrument ?? lender.contract_id}`);
  if (!positive(row.multiplier) && multiplier) notes.push('乘数使用同月合约一致值');
  if (!row.expiry_at && expiry) notes.push('到期日使用同月合约一致值');

  const span = time(expiry) - time(asof);
  const missing = [
    !positive(forward) && '缺少同月标的价格，无法换算金额',
    !multiplier && '缺少可核对的合约乘数，无法换算元/手',
    !(span > 0) && '缺少有效报价时点或到期日',
    !positive(row.strike) && '行权价无效',
  ].filter((note) => note !== false);
  notes.push(...missing);
  if (missing.length > 0 || !positive(forward) || !multiplier || !asof || !expiry) return undefined;

  if (!isFiniteNumber(row.rate)) notes.push('利率按2%的模型假设');
  return {
    forward,
    strike: row.strike,
    seconds: span / SECOND_MS,
    multiplier,
    rate: isFiniteNumber(row.rate) ? row.rate : DEFAULT_RATE,
    cp: row.cp,
    asof,
    expiry,
  };
}
