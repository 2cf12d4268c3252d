import { type Instrument, PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import { parseInstrumentId } from '@/shared-core/instruments/instrument-id';

/** A combination costs its first leg less its second. */
export interface CombinationLegs {
  readonly leg1InstrumentId: string;
  readonly leg2InstrumentId: string;
  readonly leg1Ratio: number;
  readonly leg2Ratio: number;
}

export function resolveStandardCombinationLegs(instrumentId: string): CombinationLegs | undefined {
  const id = parseInstrumentId(instrumentId);
  if (id.kind !== 'combination') return undefined;
  return { leg1InstrumentId: id.leg1, leg2InstrumentId: id.leg2, leg1Ratio: 1, leg2Ratio: 1 };
}

/** Only where both legs are futures of the catalogue, so that there are quotes to be had of them. */
export function listedCombinationLegs(
  instrumentId: string,
  instrumentsById: ReadonlyMap<string, Pick<Instrument, 'productClass'>>,
): CombinationLegs | undefined {
  const legs = resolveStandardCombinationLegs(instrumentId);
  const isFuture = (id: string) => instrumentsById.get(id)?.productClass === PRODUCT_CLASS.future;
  return legs && isFuture(legs.leg1InstrumentId) && isFuture(legs.leg2InstrumentId) ? legs : undefined;
}
