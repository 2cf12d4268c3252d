import type { Instrument } from '@/ctp-trading/records/catalog';

export interface InstrumentOption
  extends Pick<Instrument, 'instrumentId' | 'exchangeId' | 'instrumentName' | 'productClass'> {
  readonly label: string;
}

export function toInstrumentOption(instrument: Instrument): InstrumentOption {
  const { instrumentId, exchangeId, instrumentName, productClass } = instrument;
  const label = exchangeId ? `${instrumentId} · ${exchangeId}` : instrumentId;
  return { instrumentId, exchangeId, instrumentName, productClass, label };
}

interface Searchable {
  readonly option: InstrumentOption;
  readonly text: string;
  readonly code: string;
  readonly product: string;
}

const byId = new Intl.Collator('zh-CN');
const listings = new WeakMap<readonly Instrument[], readonly Searchable[]>();

/** Everything that can be picked, in the order of its codes; made once, when a list of it is first opened. */
function listInstruments(instruments: readonly Instrument[]): readonly Searchable[] {
  const known = listings.get(instruments);
  if (known) return known;
  const listing = instruments
    .filter(({ instrumentId }) => instrumentId.trim() !== '')
    .map((instrument) => {
      const option = toInstrumentOption(instrument);
      const { instrumentId, label, exchangeId, instrumentName } = option;
      const text = [instrumentId, label, exchangeId, instrumentName].join(' ').toLowerCase();
      return { option, text, code: instrumentId.toLowerCase(), product: instrument.productId.toLowerCase() };
    })
    .sort((one, other) => byId.compare(one.option.instrumentId, other.option.instrumentId));
  listings.set(instruments, listing);
  return listing;
}

/** The very contract, then those of the very product, then those whose code begins like this, then all others. */
function rankOf({ code, product }: Searchable, query: string): number {
  if (code === query) return 0;
  if (product === query) return 1;
  return code.startsWith(query) ? 2 : 3;
}

/** What matches the search, best first, and of equal ones short codes: futures come before their options. */
export function findInstrumentOptions(
  instruments: readonly Instrument[],
  search: string,
): readonly InstrumentOption[] {
  const query = search.trim().toLowerCase();
  const listing = listInstruments(instruments);
  if (query === '') return listing.map(({ option }) => option);
  return listing
    .filter(({ text }) => text.includes(query))
    .map((found) => ({ ...found, rank: rankOf(found, query) }))
    .sort((one, other) => one.rank - other.rank || one.code.length - other.code.length)
    .map(({ option }) => option);
}
