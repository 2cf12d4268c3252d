import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';

/** Lots of a position that were opened together. */
export interface Lot {
  readonly volume: number;
  readonly openPrice: number;
  /** What today's profit counts from: the opening price, or the last settlement of a future. */
  readonly basis: number;
  readonly isToday: boolean;
  /** Of the spread whose order has opened them. */
  readonly spreadId?: string;
}

export interface Holding {
  readonly contractId: string;
  readonly side: Direction;
  readonly hedgeFlag: string;
  /** The oldest first. */
  readonly lots: readonly Lot[];
  /** Moves on with every change. */
  readonly revision: number;
}

export type HoldingKey = Pick<Holding, 'contractId' | 'side' | 'hedgeFlag'>;

/** Which lots an order may close. */
export type LotChoice = 'all' | 'today' | 'earlier';

/** These exchanges part what was opened today from what was held before. */
export const splitsClosing = (exchange: string) => exchange === 'SHFE' || exchange === 'INE';

export function lotsClosedBy(offset: Offset, exchange: string): LotChoice {
  if (offset === 'CLOSETODAY') return 'today';
  return offset === 'CLOSEYESTERDAY' || splitsClosing(exchange) ? 'earlier' : 'all';
}

const isChosen = ({ isToday }: Lot, choice: LotChoice) =>
  choice === 'all' || (choice === 'today') === isToday;

export function volumeOf(holding: Pick<Holding, 'lots'> | undefined, choice: LotChoice = 'all'): number {
  let volume = 0;
  for (const lot of holding?.lots ?? []) if (isChosen(lot, choice)) volume += lot.volume;
  return volume;
}

export function findHolding(holdings: readonly Holding[], key: HoldingKey): Holding | undefined {
  return holdings.find((holding) => isSame(holding, key));
}

const isSame = (holding: HoldingKey, { contractId, side, hedgeFlag }: HoldingKey) =>
  holding.contractId === contractId && holding.side === side && holding.hedgeFlag === hedgeFlag;

/** Lots that share them are kept as one. */
const LOT_FACTS = ['openPrice', 'basis', 'isToday', 'spreadId'] as const;

export function addLot(
  holdings: readonly Holding[],
  key: HoldingKey,
  lot: Lot,
  revision: number,
): readonly Holding[] {
  const known = findHolding(holdings, key);
  const { contractId, side, hedgeFlag } = key;
  if (!known) return [...holdings, { contractId, side, hedgeFlag, lots: [lot], revision }];
  const last = known.lots.at(-1);
  const isAlike = last !== undefined && LOT_FACTS.every((fact) => last[fact] === lot[fact]);
  const lots = isAlike
    ? known.lots.with(-1, { ...last, volume: last.volume + lot.volume })
    : [...known.lots, lot];
  return holdings.map((holding) => (holding === known ? { ...known, lots, revision } : holding));
}

/** Parts lots into the first ones, up to a volume, and all others. */
export function splitLots(lots: readonly Lot[], volume: number, choice: LotChoice = 'all') {
  const taken: Lot[] = [];
  const kept: Lot[] = [];
  let missing = volume;
  for (const lot of lots) {
    const part = isChosen(lot, choice) ? Math.min(lot.volume, missing) : 0;
    missing -= part;
    if (part > 0) taken.push({ ...lot, volume: part });
    if (part < lot.volume) kept.push({ ...lot, volume: lot.volume - part });
  }
  return { taken, kept };
}

/** Takes lots away, the oldest first. More than there are is a fault of the caller. */
export function takeLots(
  holdings: readonly Holding[],
  key: HoldingKey,
  volume: number,
  choice: LotChoice,
  revision: number,
): { readonly holdings: readonly Holding[]; readonly taken: readonly Lot[] } {
  const known = findHolding(holdings, key);
  const { taken, kept } = splitLots(known?.lots ?? [], volume, choice);
  const missing = volume - volumeOf({ lots: taken });
  if (missing > 0) throw new Error(`${key.contractId} ${key.side}: ${missing} lots too few to close`);
  const others = holdings.filter((holding) => holding !== known);
  if (!known || kept.length === 0) return { holdings: others, taken };
  const reduced = { ...known, lots: kept, revision };
  return { holdings: holdings.map((holding) => (holding === known ? reduced : holding)), taken };
}
