import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { isRecord } from '@/shared-core/records';

const FIELDS = [
  'atmvol_tday',
  'atmvol_yday',
  'rho_tday',
  'rho_yday',
  'maturity_tday',
  'maturity_yday',
  'days_to_expiry',
  'sum_oi_call',
  'sum_oi_put',
  'sum_poi_call',
  'sum_poi_put',
] as const;

export type VolTsExpiryData = Readonly<Record<(typeof FIELDS)[number], number | null>>;

export interface VolTsProductData {
  /** By month; at least one. */
  readonly exps: Readonly<Record<string, VolTsExpiryData>>;
  readonly is_overseas: unknown;
  /** The main month. */
  readonly exp: string | null;
  /** The change of the main contract, as a fraction. */
  readonly ctn: number | null;
}

/** The volatilities of all products by month, by option product. */
export type VolTsAllData = Readonly<Record<string, VolTsProductData>>;

export function parseVolTsExpiryData(expData: unknown): VolTsExpiryData | null {
  if (!isRecord(expData)) return null;
  const figures = FIELDS.map((field) => [field, toFiniteNumberOrNull(expData[field])]);
  return Object.fromEntries(figures) as VolTsExpiryData;
}

function parseEach<Parsed>(
  records: Readonly<Record<string, unknown>>,
  parse: (record: unknown) => Parsed | null,
): Record<string, Parsed> {
  return Object.fromEntries(
    Object.entries(records).flatMap(([key, record]) => {
      const parsed = parse(record);
      return parsed === null ? [] : [[key, parsed]];
    }),
  );
}

export function parseVolTsProductData(productInfo: unknown): VolTsProductData | null {
  if (!isRecord(productInfo) || !isRecord(productInfo.exps)) return null;
  const exps = parseEach(productInfo.exps, parseVolTsExpiryData);
  if (Object.keys(exps).length === 0) return null;
  const { exp, ctn, is_overseas = null } = productInfo;
  return {
    exps,
    is_overseas,
    exp: (typeof exp === 'string' && exp.trim()) || null,
    ctn: toFiniteNumberOrNull(ctn),
  };
}

export const parseVolTsAllData = (raw: unknown): VolTsAllData =>
  isRecord(raw) ? parseEach(raw, parseVolTsProductData) : {};
