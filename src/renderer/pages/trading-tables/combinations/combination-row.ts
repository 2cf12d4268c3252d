import type { Instrument } from '@/ctp-trading/records/catalog';
import { listedCombinationLegs } from '../../../shared/trading/instruments/combination-legs';
import {
  type AveragePrice,
  calcCombinationAveragePrice,
} from '../../../shared/trading/positions/average-price';
import {
  combinationFloatingPnl,
  combinationPositionLast,
  sharedLegVolumeMultiple,
} from '../../../shared/trading/positions/combination-pnl';
import type { CombinationDisplayRow } from '../../../shared/trading/positions/combination-positions';

type Instruments = ReadonlyMap<string, Instrument>;

const synthetic = (price: number): AveragePrice => ({ text: price.toFixed(2), raw: price });

/** Null where the cell stays empty: a price that nobody has told is not made up from another. */
export function openAverageOf(row: CombinationDisplayRow, instruments: Instruments): AveragePrice | null {
  if (row.synthesizedOpenPrice !== null) return synthetic(row.synthesizedOpenPrice);
  if (row.combineOnly) return null;
  return calcCombinationAveragePrice(
    row.openCost,
    row.position,
    instruments.get(row.instrumentId)?.volumeMultiple,
  );
}

export function positionAverageOf(row: CombinationDisplayRow, instruments: Instruments): AveragePrice | null {
  if (row.synthesizedPositionPrice !== null) return synthetic(row.synthesizedPositionPrice);
  if (row.synthesizedOpenPrice !== null || row.combineOnly) return null;
  return calcCombinationAveragePrice(
    row.positionCost,
    row.position,
    instruments.get(row.instrumentId)?.volumeMultiple,
  );
}

/**
 * What the combination has gained since it was opened, at this last price. The counter's own figure is as old as its
 * last report, and counts from the last settlement: it only stands in where there is no price to go by.
 */
export function profitOf(
  row: CombinationDisplayRow,
  last: number | null | undefined,
  instruments: Instruments,
): number | null {
  const legs = listedCombinationLegs(row.instrumentId, instruments);
  const multipleOf = (id?: string) => (id && instruments.get(id)?.volumeMultiple) || 0;
  const isSynthetic = row.synthesizedOpenPrice !== null;
  const profit = combinationFloatingPnl(
    row.posDirection,
    combinationPositionLast(last),
    isSynthetic ? row.synthesizedOpenPrice : openPriceByCost(row, instruments),
    row.position,
    isSynthetic
      ? sharedLegVolumeMultiple(
          row.legVolumeMultiple,
          multipleOf(legs?.leg1InstrumentId),
          multipleOf(legs?.leg2InstrumentId),
        )
      : multipleOf(row.instrumentId),
  );
  return profit ?? (isSynthetic || row.combineOnly ? null : row.positionProfit);
}

/** Some counters know no opening cost of combinations, and say 0. */
const openPriceByCost = (row: CombinationDisplayRow, instruments: Instruments) =>
  row.openCost === 0 ? null : openAverageOf(row, instruments)?.raw;
