import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import type { Position } from '@/ctp-trading/records/position';
import { normalizeCode, normalizeContractCode } from '@/ctp-trading/vocabulary/parse';
import { formatYYYYMM } from '@/shared-core/instruments/expiry';
import { isShortSeriesOption, parseInstrumentId } from '@/shared-core/instruments/instrument-id';
import {
  type LiveMarketDto,
  normalizeOptionChainContracts,
  type OptionSeriesDto,
} from '@/shared-core/quotes/market-dto';
import { isContract } from '@/strategy-core/instruments/market-checks';
import type { SessionOptionLeg, SessionUnderlyingLeg } from '@/strategy-core/session/session-types';
import { calcOpenAvgPrice, calcPositionAvgPrice } from '../../../shared/trading/positions/average-price';
import type { PositionRiskEntry } from './risk-context';

/** Lots that the curve doesn't show. */
export interface LeftOutLots {
  readonly instrumentId: string;
  /** Held on each side, where they cancel each other out. */
  readonly lots: number;
  readonly reason: 'offset' | 'short-series' | 'unknown-contract' | 'unquoted';
}

/** The positions in one product as the legs of one strategy. */
export interface CurveInput {
  /** YYYYMM, a month with options. */
  readonly activeExpiration: string;
  readonly expirations: readonly string[];
  readonly optionLegs: readonly SessionOptionLeg[];
  readonly underlyingLegs: readonly SessionUnderlyingLeg[];
  readonly leftOut: readonly LeftOutLots[];
}

interface Holdings {
  readonly entries: readonly PositionRiskEntry[];
  readonly productUnd: string;
  /** The product's months with options. */
  readonly listedMonths: readonly string[];
  readonly instruments: readonly Instrument[];
  readonly products: readonly Product[];
}

const sumLots = (positions: readonly Position[]) =>
  positions.reduce((sum, { position }) => sum + position, 0);

/** Nothing when no position of the product makes a leg. */
export function buildCurveInput(holdings: Holdings): CurveInput | undefined {
  const wanted = normalizeCode(holdings.productUnd);
  const held = holdings.entries.filter(
    ({ position, context }) => position.position > 0 && normalizeCode(context.productUnd) === wanted,
  );
  const optionLegs: SessionOptionLeg[] = [];
  const underlyingLegs: SessionUnderlyingLeg[] = [];
  const leftOut: LeftOutLots[] = [];

  for (const instrumentId of new Set(held.map(({ position }) => position.instrumentId))) {
    const entries = held.filter(({ position }) => position.instrumentId === instrumentId);
    const positions = entries.map(({ position }) => position);
    const long = positions.filter(({ posDirection }) => posDirection === 'LONG');
    const short = positions.filter(({ posDirection }) => posDirection === 'SHORT');
    const net = sumLots(long) - sumLots(short);
    const offset = Math.min(sumLots(long), sumLots(short));
    if (offset > 0) leftOut.push({ instrumentId, lots: offset, reason: 'offset' });
    if (net === 0) continue;

    const leg = {
      id: instrumentId,
      symbol: instrumentId,
      contract_code: instrumentId,
      productUnd: holdings.productUnd,
      orderSide: net > 0 ? ('buy' as const) : ('sell' as const),
      quantity: Math.abs(net),
      price: getAveragePrice(net > 0 ? long : short, holdings),
    };
    const contract = parseInstrumentId(instrumentId);
    const expiration = entries[0]!.context.expiration ?? formatYYYYMM(contract.month);
    if (isShortSeriesOption(instrumentId)) {
      leftOut.push({ instrumentId, lots: Math.abs(net), reason: 'short-series' });
    } else if (contract.kind === 'option' && expiration) {
      optionLegs.push({
        ...leg,
        strike: Number(contract.strike),
        optionType: contract.right,
        expiration,
      });
    } else if (contract.kind === 'future' || contract.kind === 'fund') {
      underlyingLegs.push({ ...leg, expiration });
    } else {
      leftOut.push({ instrumentId, lots: Math.abs(net), reason: 'unknown-contract' });
    }
  }

  return withMonths({ optionLegs, underlyingLegs, leftOut }, holdings.listedMonths);
}

function withMonths(
  legs: Pick<CurveInput, 'optionLegs' | 'underlyingLegs' | 'leftOut'>,
  listedMonths: readonly string[],
): CurveInput | undefined {
  const { optionLegs, underlyingLegs } = legs;
  const months = [...optionLegs, ...underlyingLegs].flatMap(({ expiration }) => expiration || []).sort();
  const activeExpiration =
    optionLegs.map(({ expiration }) => expiration).sort()[0] ??
    months.find((month) => listedMonths.includes(month)) ??
    listedMonths[0];
  if (optionLegs.length + underlyingLegs.length === 0 || !activeExpiration) return undefined;
  return { ...legs, activeExpiration, expirations: [...new Set([activeExpiration, ...months])].sort() };
}

/**
 * The curve of what the market data hold: a strike or month that they lack would cost the whole curve, or be drawn with
 * the prices of its neighbour. What bears no code there is known by its strike.
 */
export function leaveOutUnquoted(
  input: CurveInput,
  { context: { i: instruments } }: LiveMarketDto,
  listedMonths: readonly string[],
): CurveInput | undefined {
  const series = Object.values(instruments.c ?? {}).flatMap((chain) =>
    normalizeOptionChainContracts(chain as OptionSeriesDto),
  );
  const bears = (record: { readonly cc?: string | null } | null | undefined, code: string) =>
    !!record && (!record.cc || normalizeContractCode(record.cc) === normalizeContractCode(code));
  const isQuoted = ({ strike, optionType, symbol }: SessionOptionLeg) =>
    series.some(({ s }) =>
      Object.entries(s ?? {}).some(
        ([key, pair]) => Number(key) === strike && bears(optionType === 'C' ? pair?.c : pair?.p, symbol),
      ),
    );
  const isListed = ({ symbol }: SessionUnderlyingLeg) =>
    instruments.i.some((future) => isContract(future, symbol));
  const optionLegs = input.optionLegs.filter(isQuoted);
  const underlyingLegs = input.underlyingLegs.filter(isListed);
  const missing = [...input.optionLegs, ...input.underlyingLegs].filter(
    (leg) => !optionLegs.includes(leg as SessionOptionLeg) && !underlyingLegs.includes(leg),
  );
  if (missing.length === 0) return input;
  const leftOut = missing.map(
    ({ symbol, quantity }): LeftOutLots => ({ instrumentId: symbol, lots: quantity, reason: 'unquoted' }),
  );
  return withMonths({ optionLegs, underlyingLegs, leftOut: [...input.leftOut, ...leftOut] }, listedMonths);
}

/** What the lots of one side were opened at, over all hedge flags; null when that is not known of every lot. */
function getAveragePrice(positions: readonly Position[], { instruments, products }: Holdings): number | null {
  const costs = positions.map((position) => {
    const opened = calcOpenAvgPrice(position, instruments, products).raw;
    const price = opened ?? calcPositionAvgPrice(position, instruments, products).raw;
    return price === null ? null : price * position.position;
  });
  if (costs.includes(null)) return null;
  return costs.reduce<number>((sum, cost) => sum + cost!, 0) / sumLots(positions);
}

/** While it stays the same, the curve needs no new strategy. */
export const getCurveKey = (input: CurveInput | undefined): string => (input ? JSON.stringify(input) : '');
