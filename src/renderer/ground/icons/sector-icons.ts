const SECTOR_ICON_BASE_PATH = 'shared-static/icons/sector';

/** Sector codes of the product catalogue, and the names that the spread tables use. */
const PICTURES: Readonly<Record<string, string>> = {
  EQ: 'stock-index',
  BD: 'stock',
  MT: 'noble-metal',
  EN: 'chemical',
  BK: 'ferrous',
  AG: 'agricultural',
  OS: 'oil',
  股指·国债: 'stock-index',
  贵金属: 'noble-metal',
  有色金属: 'noble-metal',
  新能源·金属: 'noble-metal',
  能源化工: 'chemical',
  橡胶: 'chemical',
  黑色建材: 'ferrous',
  农产品: 'agricultural',
  油脂油料: 'agricultural',
};

export function getSectorIconSrc(
  sector: string | null | undefined,
  basePath = SECTOR_ICON_BASE_PATH,
): string | undefined {
  const picture = sector ? PICTURES[sector] : undefined;
  return picture && `${basePath}/${picture}.svg`;
}

const held = new Map<string, HTMLImageElement>();

/** Has them drawn by the time a page shows them: the first look at each takes the window some milliseconds. */
export function loadSectorIcons(): void {
  for (const sector of Object.keys(PICTURES)) {
    const src = getSectorIconSrc(sector);
    if (src && !held.has(src)) held.set(src, Object.assign(new Image(), { src }));
  }
}

export function getTarvikSectorIconSrc(sectorCode: string | null | undefined): string | undefined {
  return getSectorIconSrc(sectorCode, SECTOR_ICON_BASE_PATH);
}
