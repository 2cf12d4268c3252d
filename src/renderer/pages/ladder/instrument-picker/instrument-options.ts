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
      return { option, text: [instrumentId, label, exchangeId, instrumentName].join(' ').toLowerCase() };
    })
    .sort((one, other) => byId.compare(one.option.instrumentId, other.option.instrumentId));
  listings.set(instruments, listing);
  return listing;
}

/** What matches the search, short codes first: futures come before their options. */
export function findInstrumentOptions(
  instruments: readonly Instrument[],
  search: string,
): readonly InstrumentOption[] {
  const query = search.trim().toLowerCase();
  const listing = listInstruments(instruments);
  if (query === '') return listing.map(({ option }) => option);
  return listing
    .flatMap(({ option, text }) => (text.includes(query) ? option : []))
    .sort((one, other) => one.instrumentId.length - other.instrumentId.length);
}
