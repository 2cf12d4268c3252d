import { type Instrument, PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import { DEFAULT_HEDGE_FLAG, type Position, type PositionCombine } from '@/ctp-trading/records/position';
import { isTradableSpreadQuotePrice } from '@/shared-core/format/prices';

type InstrumentClasses = ReadonlyMap<string, Partial<Pick<Instrument, 'productClass'>>>;

/** A combination held, with the prices of its details where the counter reports no costs of its own. */
export interface CombinationDisplayRow extends Position {
  readonly synthesizedOpenPrice: number | null;
  readonly synthesizedPositionPrice: number | null;
  /** 0 when unknown. */
  readonly legVolumeMultiple: number;
  /** Known from the details alone: no position stands behind the row. */
  readonly combineOnly: boolean;
}

export function partitionCatalogCombinationPositions<Held extends Pick<Position, 'instrumentId'>>(
  positions: readonly Held[],
  instrumentsById: InstrumentClasses,
): { readonly single: readonly Held[]; readonly combination: readonly Held[] } {
  const isCombination = ({ instrumentId }: Held) => {
    const instrument = instrumentsById.get(instrumentId);
    return instrument ? instrument.productClass === PRODUCT_CLASS.combination : instrumentId.includes('&');
  };
  return {
    single: positions.filter((position) => !isCombination(position)),
    combination: positions.filter(isCombination),
  };
}

export function combinationRowKey(
  instrumentId: string,
  direction: string,
  hedgeFlag: string,
  exchangeId: string,
): string {
  return [instrumentId, direction, hedgeFlag || DEFAULT_HEDGE_FLAG, exchangeId].join('|');
}

/** The combinations held, then those that only the details know. */
export function mergeCombinationDisplayRows(
  positions: readonly Position[],
  combines: readonly PositionCombine[],
  instrumentsById: InstrumentClasses,
): CombinationDisplayRow[] {
  const details = new Map(combines.map((detail) => [keyOfDetail(detail), detail]));
  const held = new Set(positions.map(keyOfPosition));
  const isOther = (id: string) =>
    (instrumentsById.get(id)?.productClass ?? PRODUCT_CLASS.combination) !== PRODUCT_CLASS.combination;
  return [
    ...positions.map((position) => withDetail(position, details.get(keyOfPosition(position)))),
    ...combines
      .filter((detail) => !held.has(keyOfDetail(detail)) && !isOther(detail.combInstrumentId))
      .map(toCombineOnlyRow),
  ];
}

const keyOfDetail = (detail: PositionCombine) =>
  combinationRowKey(detail.combInstrumentId, detail.direction, detail.hedgeFlag, detail.exchangeId);
const keyOfPosition = (position: Position) =>
  combinationRowKey(position.instrumentId, position.posDirection, position.hedgeFlag, position.exchangeId);

function withDetail(position: Position, detail: PositionCombine | undefined): CombinationDisplayRow {
  const hasNoCosts = position.openCost === 0 && position.positionCost === 0 && position.positionProfit === 0;
  return { ...position, ...pricesOf(hasNoCosts ? detail : undefined), combineOnly: false };
}

function pricesOf(detail: PositionCombine | undefined) {
  const priceOf = (price: number | null | undefined) => (isTradableSpreadQuotePrice(price) ? price : null);
  const synthesizedOpenPrice = priceOf(detail?.openPrice);
  return {
    synthesizedOpenPrice,
    synthesizedPositionPrice: priceOf(detail?.positionPrice),
    legVolumeMultiple: synthesizedOpenPrice === null ? 0 : (detail?.legVolumeMultiple ?? 0),
  };
}

function toCombineOnlyRow(detail: PositionCombine): CombinationDisplayRow {
  const { combInstrumentId, exchangeId, direction, hedgeFlag, position, useMargin } = detail;
  return {
    instrumentId: combInstrumentId,
    exchangeId,
    posDirection: direction,
    hedgeFlag,
    position,
    useMargin,
    todayPosition: 0,
    ydPosition: 0,
    longFrozen: 0,
    shortFrozen: 0,
    positionProfit: 0,
    positionCost: 0,
    openCost: 0,
    openVolume: 0,
    ...pricesOf(detail),
    combineOnly: true,
  };
}
