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

interface Listing {
  /** In the order of its codes. */
  readonly byCode: readonly InstrumentOption[];
  /** Short codes first, and thus futures before their options. */
  readonly byLength: readonly Searchable[];
}

const byId = new Intl.Collator('zh-CN');
const listings = new WeakMap<readonly Instrument[], Listing>();

/** Everything that can be picked; made once, when a list of it is first opened. */
function listInstruments(instruments: readonly Instrument[]): Listing {
  const known = listings.get(instruments);
  if (known) return known;
  const byCode = instruments
    .filter(({ instrumentId }) => instrumentId.trim() !== '')
    .map((instrument) => {
      const option = toInstrumentOption(instrument);
      const { instrumentId, label, exchangeId, instrumentName } = option;
      const text = [instrumentId, label, exchangeId, instrumentName].join(' ').toLowerCase();
      return { option, text, code: instrumentId.toLowerCase(), product: instrument.productId.toLowerCase() };
    })
    .sort((one, other) => byId.compare(one.option.instrumentId, other.option.instrumentId));
  const listing = {
    byCode: byCode.map(({ option }) => option),
    byLength: byCode.toSorted((one, other) => one.code.length - other.code.length),
  };
  listings.set(instruments, listing);
  return listing;
}

/** The very contract, then those of the very product, then those whose code begins like this, then all others. */
function rankOf({ code, product }: Searchable, query: string): 0 | 1 | 2 | 3 {
  if (code === query) return 0;
  if (product === query) return 1;
  return code.startsWith(query) ? 2 : 3;
}

/** What matches the search, best first. */
export function findInstrumentOptions(
  instruments: readonly Instrument[],
  search: string,
): readonly InstrumentOption[] {
  const query = search.trim().toLowerCase();
  const { byCode, byLength } = listInstruments(instruments);
  if (query === '') return byCode;
  const ranks: [InstrumentOption[], InstrumentOption[], InstrumentOption[], InstrumentOption[]] = [
    [],
    [],
    [],
    [],
  ];
  for (const found of byLength) {
    if (found.text.includes(query)) ranks[rankOf(found, query)].push(found.option);
  }
  return ranks.flat();
}
