import type { OiBundle, OiFrame } from '@/http/panorama/panorama-contract';
import type { QuadrantDomain } from '../../../shared/market-parts/quadrant/quadrant-domain';
import { zipFrameRows, zipSectorRows } from '../data/frame-rows';
import type { OiViewMode } from '../data/panorama-store';
import { type Bubble, scatterInputs, toScatter } from './bubbles';
import type { OiDensity } from './density';

interface Shown {
  mode: OiViewMode;
  /** Products that the user does not want to see; sectors stay as they are. */
  hidden: readonly string[];
  domain: QuadrantDomain;
  cfg: OiDensity;
}

export function bubblesOf(bundle: OiBundle, frame: OiFrame, { mode, hidden, domain, cfg }: Shown): Bubble[] {
  const rows = zipFrameRows(bundle, frame).filter(({ symbol }) => !hidden.includes(symbol));
  const sectorRows = zipSectorRows(bundle.sector_names, frame.sector_agg);
  return toScatter(scatterInputs(mode, rows, sectorRows), domain, cfg);
}
