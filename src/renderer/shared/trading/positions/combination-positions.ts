import { type Instrument, PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import { mayShareExchange } from '@/ctp-trading/records/order-route';
import {
  DEFAULT_HEDGE_FLAG,
  type Position,
  type PositionCombine,
  positionKey,
} from '@/ctp-trading/records/position';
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

/** The combinations held, then those that only the details know. Counters go on telling of those that were closed. */
export function mergeCombinationDisplayRows(
  positions: readonly Position[],
  combines: readonly PositionCombine[],
  instrumentsById: InstrumentClasses,
): CombinationDisplayRow[] {
  const findDetail = (held: Position) => combines.findLast((detail) => isDetailOf(held, detail));
  const isOther = (id: string) =>
    (instrumentsById.get(id)?.productClass ?? PRODUCT_CLASS.combination) !== PRODUCT_CLASS.combination;
  return [
    ...positions.map((held) => withDetail(held, findDetail(held))),
    ...combines
      .filter((detail) => !positions.some((held) => isDetailOf(held, detail)))
      .filter(({ combInstrumentId }) => !isOther(combInstrumentId))
      .map(toCombineOnlyRow),
  ].filter(({ position }) => position > 0);
}

const isDetailOf = (held: Position, detail: PositionCombine) =>
  positionKey(held.instrumentId, held.posDirection, held.hedgeFlag) ===
    positionKey(detail.combInstrumentId, detail.direction, detail.hedgeFlag) &&
  mayShareExchange(held.exchangeId, detail.exchangeId);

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
