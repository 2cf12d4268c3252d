import { parseJsonWithNaN } from '@/http/client/parse-answer';
import type {
  SurfacemapExpiryEntry,
  SurfacemapProductEntry,
  SurfacemapResponse,
} from '@/http/volatility/volatility-contract';
import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { getProductSectorRank } from '@/shared-core/products/product-order';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { expiriesOf } from '../../../shared/market-parts/smile/expiry-data';

/** By delta, from the put of 20 to the call of 20; null where the month has no fit. */
type Levels = readonly (number | null)[];

/** The fitted volatilities of one month, in percent. */
interface SurfacemapExpiryData {
  readonly skew: number | null;
  readonly theovol_tday: Levels;
  /** Points since yesterday. */
  readonly theovol_diff: Levels;
  /** Points in the last minutes. */
  readonly svalphaT: Levels;
  readonly is_ready: boolean;
}

/** An option product as the cloud shows it. */
export interface SurfacemapProduct {
  readonly product: string;
  readonly sector: string;
  /** Empty when the product is in no catalogue. */
  readonly prodUnd: string;
  /** Its code when the product is in no catalogue; so for the sector. */
  readonly productAlias: string;
  readonly sectorAlias: string;
  /** The change of the main month, as a fraction. */
  readonly ctn: number | null;
  /** The same over the last minutes, in percent. */
  readonly frontfwd_mom: number | null;
  /** The main month; the first one where none is named. */
  readonly exp: string;
  readonly isOverseas: boolean;
  readonly data: Readonly<Record<string, SurfacemapExpiryData>>;
  /** The mean of all its volatilities; 0 when there are none. */
  readonly tdayAverage: number;
  readonly isFirstInSector: boolean;
}

type Passes = (product: ProductProfile | undefined) => boolean;

const UNKNOWN_SECTOR = 'UNKNOWN';

function parseJson(text: string): unknown {
  try {
    return parseJsonWithNaN(text);
  } catch {
    return undefined;
  }
}

/** The values of pairs that come by falling delta, in a list or the text of one; none when it cannot be read. */
export function parseSurfacemapArrayField(field: unknown): (number | null)[] {
  const pairs = typeof field === 'string' ? parseJson(field) : field;
  if (!Array.isArray(pairs)) return [];
  return pairs.map((pair) => (Array.isArray(pair) ? toFiniteNumberOrNull(pair[1]) : null)).reverse();
}

function readMonth(month: SurfacemapExpiryEntry): SurfacemapExpiryData {
  // No option has a volatility of 0: there was nothing to fit, and so no change either.
  const volatilities = parseSurfacemapArrayField(month.theovol_tday).map((value) => value || null);
  const isFitted = volatilities.some((value) => value !== null);
  const beside = (field: unknown) =>
    parseSurfacemapArrayField(field).map((value, level) => (volatilities[level] ? value : null));
  return {
    skew: isFitted ? toFiniteNumberOrNull(month.skew) : null,
    theovol_tday: volatilities,
    theovol_diff: beside(month.theovol_diff),
    svalphaT: beside(month.svalphaT),
    is_ready: Number(month.is_ready) === 1,
  };
}

function averageOf(data: SurfacemapProduct['data']): number {
  const known = Object.values(data)
    .flatMap((month) => month.theovol_tday)
    .filter((value) => value !== null);
  return known.length === 0 ? 0 : known.reduce((sum, value) => sum + value, 0) / known.length;
}

/** Products outside the catalogue may have months in several sectors, and then stand in each of them. */
function monthsBySector(entry: SurfacemapProductEntry, profile: ProductProfile | undefined) {
  const sectors = new Map<string, Record<string, SurfacemapExpiryData>>();
  for (const [expiry, month] of Object.entries(entry.exps ?? {})) {
    const sector = profile?.sector || month.sector || UNKNOWN_SECTOR;
    const months = sectors.get(sector) ?? {};
    months[expiry] = readMonth(month);
    sectors.set(sector, months);
  }
  return [...sectors];
}

function compareSectors(a: string, b: string): number {
  return getProductSectorRank(a) - getProductSectorRank(b) || (a < b ? -1 : Number(a > b));
}

/** The products that pass, sector by sector; those without an order of their own last, as they came. */
export function processSurfacemapData(
  response: SurfacemapResponse,
  profiles: readonly ProductProfile[],
  passes: Passes = () => true,
): SurfacemapProduct[] {
  const profileOf = new Map(profiles.map((profile) => [profile.productOpt, profile]));
  const orderOf = ({ product }: { product: string }) =>
    profileOf.get(product)?.gui_order || Number.MAX_SAFE_INTEGER;
  return Object.entries(response)
    .filter(([product]) => passes(profileOf.get(product)))
    .flatMap(([product, entry]) => {
      const profile = profileOf.get(product);
      return monthsBySector(entry, profile).map(([sector, data]) => ({
        product,
        sector,
        prodUnd: profile?.productUnd ?? '',
        productAlias: profile?.productAlias || product,
        sectorAlias: profile?.sectorAlias || sector,
        ctn: toFiniteNumberOrNull(entry.ctn),
        frontfwd_mom: toFiniteNumberOrNull(entry.frontfwd_mom),
        exp: entry.exp ? String(entry.exp) : (expiriesOf(data)[0]?.[0] ?? ''),
        isOverseas: Number(entry.is_overseas) > 0,
        data,
        tdayAverage: averageOf(data),
      }));
    })
    .sort((a, b) => compareSectors(a.sector, b.sector) || orderOf(a) - orderOf(b))
    .map((row, index, rows) => ({ ...row, isFirstInSector: rows[index - 1]?.sector !== row.sector }));
}
