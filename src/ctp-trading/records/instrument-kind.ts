import { type Instrument, PRODUCT_CLASS } from './catalog';

type KindFields = Pick<Instrument, 'optionsType' | 'productClass'>;

/** Options on physical goods have a class of their own. */
const SPOT_OPTION = '6';

/** Gateways write a class as its code or as a word. */
const classOf = ({ productClass }: KindFields) => productClass.trim().toLowerCase();

export function isOptionInstrumentInfo(instrument: KindFields | null | undefined): boolean {
  if (!instrument) return false;
  const optionsType = instrument.optionsType.trim().toUpperCase();
  if (optionsType !== '' && optionsType !== 'NOTOPTION') return true;
  const productClass = classOf(instrument);
  return (
    productClass === PRODUCT_CLASS.option || productClass === SPOT_OPTION || productClass.includes('option')
  );
}

/** A plain contract: neither an option nor a combination of contracts. */
export function isFuturesInstrumentInfo(instrument: KindFields | null | undefined): boolean {
  if (!instrument || isOptionInstrumentInfo(instrument)) return false;
  const productClass = classOf(instrument);
  return productClass === PRODUCT_CLASS.future || productClass.includes('future');
}
