import { isDisplayablePrice } from '@/shared-core/format/prices';
import { parseCompositeCode } from '@/shared-core/instruments/composite-code';
import { formatYYMM, formatYYYYMM } from '@/shared-core/instruments/expiry';
import { type LiveMarketDto, normalizeOptionChainContracts } from '@/shared-core/quotes/market-dto';
import { type MarketDataDto, readFigure, type UnderlyingDto } from './market-data';

export type DtoUnavailableReason = 'missing_option' | 'missing_underlying';

export type ExpirationInspection =
  { status: 'available'; symbol: string } | { status: 'unavailable'; reason: DtoUnavailableReason };

const UNAVAILABLE_MESSAGES: Record<DtoUnavailableReason, string> = {
  missing_option: '该到期月暂无期权数据',
  missing_underlying: '该到期月暂无标的行情',
};

export function formatDtoExpirationUnavailableMessage(reason: DtoUnavailableReason): string {
  return UNAVAILABLE_MESSAGES[reason];
}

type Instruments = LiveMarketDto['context']['i'];

const instrumentsOf = (dto: LiveMarketDto | null | undefined): Instruments | undefined => dto?.context?.i;

/** The key as it is written in the map, whatever the case of the one asked for. */
const findKey = (chains: object, key: string) =>
  Object.keys(chains).find((known) => known.toUpperCase() === key.toUpperCase());

const getMonthKey = (product: string, expiration: string) => `${product}${formatYYMM(expiration)}`;

/** Whether underlyings and chains are told apart by month, rather than one of each standing for the product. */
export function hasMultipleInstruments(dto: LiveMarketDto | null | undefined): boolean {
  const { i: underlyings, c: chains } = instrumentsOf(dto) ?? {};
  if (!Array.isArray(underlyings) || !chains) return false;
  if (underlyings.length > 1 || Object.keys(chains).length > 1) return true;
  const symbol: unknown = underlyings[0]?.s;
  return typeof symbol === 'string' && symbol !== '' && !(symbol in chains);
}

/** Whether options and underlying of that month are there, and under which symbol. */
export function inspectDtoExpiration(
  product: string | null | undefined,
  expiration: string,
  dto: LiveMarketDto | null | undefined,
): ExpirationInspection {
  const chains = instrumentsOf(dto)?.c;
  const missing = { status: 'unavailable', reason: 'missing_option' } as const;
  if (!product || !dto || !chains) return missing;
  const symbol =
    findKey(chains, getMonthKey(product, expiration)) ??
    (hasMultipleInstruments(dto) ? undefined : findKey(chains, product));
  if (symbol === undefined) return missing;
  return hasValidUnderlyingInstrument(dto, symbol)
    ? { status: 'available', symbol }
    : { status: 'unavailable', reason: 'missing_underlying' };
}

/** What the options of that month are written on. */
export function findMonthUnderlying(
  product: string,
  expiration: string,
  dto: MarketDataDto | null | undefined,
): UnderlyingDto | undefined {
  const symbol = getContractsSymbol(product, expiration, dto);
  return dto?.context.i.i.find(({ s }) => s === symbol);
}

/** The strikes of the month of an option's symbol; none where the data lack that month. */
export function getMonthStrikes(symbol: string, { context: { i: instruments } }: MarketDataDto): string[] {
  const name = /^(.+):[CP]:/.exec(symbol)?.[1];
  return Object.values(instruments.c ?? {})
    .flatMap((chain) => normalizeOptionChainContracts(chain))
    .flatMap(({ n, s }) => (n === name ? Object.keys(s ?? {}) : []));
}

/** Whether an underlying is the contract with that code. Where the data leave its own out, product and month tell. */
export function isContract({ s: symbol, cc }: Instruments['i'][number], code: string): boolean {
  if (cc) return cc.toUpperCase() === code.toUpperCase();
  const [known, wanted] = [parseCompositeCode(symbol), parseCompositeCode(code)];
  const isSameMonth = formatYYYYMM(known.expiration) === formatYYYYMM(wanted.expiration);
  // One without a month stands for its product.
  return known.productCode === wanted.productCode && (isSameMonth || !known.expiration);
}

/** Whether a leg's contract is there: an underlying, or an option of one of the series. */
export function hasContract(symbol: string, dto: MarketDataDto): boolean {
  const strike = Number(symbol.split(':').at(-1));
  return (
    dto.context.i.i.some(({ s }) => s === symbol) ||
    getMonthStrikes(symbol, dto).some((key) => Number(key) === strike)
  );
}

/** The symbol of any month that has both: whatever stands on another month's future can be valued beside it. */
export function findSymbolWithOptions(dto: LiveMarketDto): string | undefined {
  return Object.keys(instrumentsOf(dto)?.c ?? {}).find((symbol) => hasValidUnderlyingInstrument(dto, symbol));
}

/** Nothing can be built on an underlying without a price. */
export function hasValidUnderlyingInstrument(dto: LiveMarketDto, symbol: string): boolean {
  return dto.context.i.i.some(({ s, l }) => s === symbol && isDisplayablePrice(readFigure(l)));
}

/** The chain map with the product's chain under its month, where months are told apart. */
function renameChain(product: string, expiration: string, dto: LiveMarketDto): Instruments['c'] {
  const chains = instrumentsOf(dto)?.c;
  const known = chains && findKey(chains, product);
  if (!chains || known === undefined || !hasMultipleInstruments(dto)) return chains;
  const month = getMonthKey(known, expiration);
  return Object.fromEntries(
    Object.entries(chains).map(([key, chain]) => [key === known ? month : key, chain]),
  );
}

/**
 * Puts a chain that is keyed by the bare product under its month. The object itself changes; its chain map does
 * not, since others may hold it.
 */
export function updateDtoUnderlyingKey<T extends LiveMarketDto>(
  product: string,
  expiration: string,
  dto: T,
): T {
  const chains = renameChain(product, expiration, dto);
  if (chains !== instrumentsOf(dto)?.c) dto.context.i.c = chains;
  return dto;
}

/** The same object, or a copy whose chain is keyed as the market model needs it. */
export function withUnderlyingKey<T extends LiveMarketDto>(product: string, expiration: string, dto: T): T {
  const chains = renameChain(product, expiration, dto);
  if (chains === instrumentsOf(dto)?.c) return dto;
  return { ...dto, context: { ...dto.context, i: { ...dto.context.i, c: chains } } };
}

/**
 * The same for the market model, without the months that it can't read: one that lacks its underlying or its strikes
 * must not cost the others.
 */
export function withReadableMonths(product: string, expiration: string, dto: MarketDataDto): MarketDataDto {
  const keyed = withUnderlyingKey(product, expiration, dto);
  const { i: underlyings, c: chains } = keyed.context.i;
  const readable = Object.entries(chains ?? {}).flatMap(([symbol, chain]) => {
    const series = normalizeOptionChainContracts(chain).filter(({ s }) => Object.keys(s ?? {}).length > 0);
    return series.length > 0 && underlyings.some(({ s }) => s === symbol) ? [[symbol, series] as const] : [];
  });
  return {
    ...keyed,
    context: { ...keyed.context, i: { ...keyed.context.i, c: Object.fromEntries(readable) } },
  };
}

/** The same, also of a chain that is keyed by the bare product, if it holds options that expire with the month. */
export function inspectMonth(
  product: string,
  expiration: string,
  expirations: readonly { exp: string; expDate: string }[],
  dto: LiveMarketDto,
): ExpirationInspection {
  const chains = instrumentsOf(dto)?.c ?? {};
  const date = expirations.find(({ exp }) => exp === expiration)?.expDate.slice(-6);
  const isHeld = normalizeOptionChainContracts(chains[findKey(chains, product) ?? '']).some(
    ({ exp }) => String(exp).slice(-6) === date,
  );
  return inspectDtoExpiration(
    product,
    expiration,
    isHeld ? withUnderlyingKey(product, expiration, dto) : dto,
  );
}

/** The symbol of the month's underlying and chain, also before the chain's key was renamed. */
export function getContractsSymbol(
  product: string | null | undefined,
  expiration: string,
  dto: LiveMarketDto | null | undefined,
): string | undefined {
  if (!product || !dto) return undefined;
  const inspection = inspectDtoExpiration(product, expiration, withUnderlyingKey(product, expiration, dto));
  return inspection.status === 'available' ? inspection.symbol : undefined;
}
