/**
 * Holds the fixed lists of exchanges and sectors and assigns groups of products to sectors. A
 * group leads to its sector in two lookups: GROUP_SECTORS gives BK for 黑色建材, and sectorOf turns BK
 * into a Sector with the alias 黑色.
 */
export interface Exchange {
  code: string;
  name: string;
  isOverseas?: boolean;
}

export const EXCHANGES: readonly Exchange[] = [
  { code: 'SHFE', name: '上海期货交易所' },
  { code: 'INE', name: '上海国际能源交易中心' },
  { code: 'DCE', name: '大连商品交易所' },
  { code: 'CZCE', name: '郑州商品交易所' },
  { code: 'GFEX', name: '广州期货交易所' },
  { code: 'CFFEX', name: '中国金融期货交易所' },
  { code: 'SHSE', name: '上海证券交易所' },
  { code: 'SZSE', name: '深圳证券交易所' },
  { code: 'COMEX', name: '纽约商品交易所', isOverseas: true },
  { code: 'NYMEX', name: '纽约商业交易所', isOverseas: true },
  { code: 'CBOT', name: '芝加哥期货交易所', isOverseas: true },
];

export interface Sector {
  code: string;
  alias: string;
}

/**
 * SectorCode is taken from these keys, so a code missing here does not compile in GROUP_SECTORS or
 * sectorOf.
 */
const SECTORS = {
  EQ: '股指',
  MT: '金属',
  EN: '能化',
  BK: '黑色',
  AG: '农产',
  OS: '外盘',
  BD: '国债',
  SP: '航运',
} as const;

export type SectorCode = keyof typeof SECTORS;

export const sectorOf = (code: SectorCode): Sector => ({ code, alias: SECTORS[code] });

/** The sector to which each group of related products counts. */
export const GROUP_SECTORS: Readonly<Record<string, SectorCode>> = {
  黑色建材: 'BK',
  有色金属: 'MT',
  贵金属: 'MT',
  新能源·金属: 'MT',
  能源化工: 'EN',
  橡胶: 'EN',
  其他品种: 'EN',
  油脂油料: 'AG',
  农产品: 'AG',
  股指·国债: 'EQ',
  国债: 'BD',
  航运: 'SP',
};
