/*
 * Builds the bubbles of one frame, from products or sectors according to the mode, and hands them
 * to the scatter step with the given domain.
 */
import type { OiBundle, OiFrame } from '@/http/panorama/panorama-contract';
import { zipFrameRows, zipSectorRows } from '../data/frame-rows';
import type { OiViewMode } from '../data/panorama-store';
import { type Bubble, scatterInputs, toScatter } from './bubbles';
import type { OiDensity } from './density';
import type { OiDomain } from './domain';

interface Shown {
  mode: OiViewMode;
  /** Products that the user does not want to see; sectors stay as they are. */
  hidden: readonly string[];
  domain: OiDomain;
  cfg: OiDensity;
}

/**
 * Hidden products are removed before the scatter step. The domain comes from the caller, so hiding
 * one does not change the axes. The input of the other mode is passed as an empty list.
 */
export function bubblesOf(bundle: OiBundle, frame: OiFrame, { mode, hidden, domain, cfg }: Shown): Bubble[] {
  const points =
    mode === 'symbol'
      ? scatterInputs(
          mode,
          zipFrameRows(bundle, frame).filter(({ symbol }) => !hidden.includes(symbol)),
          [],
        )
      : scatterInputs(mode, [], zipSectorRows(bundle.sector_names, frame.sector_agg));
  return toScatter(points, domain, cfg);
}
