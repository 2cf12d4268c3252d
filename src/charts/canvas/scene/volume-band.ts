import type { ScaleMargins } from '../contract';
import { MAIN_PANE_ID } from './chart-geometry';
import type { Scene } from './scene';

/** Volumes stand in the lowest part of the main pane, which its other series leave free. */
const VOLUME_BAND = 0.12;
export const VOLUME_OVERLAY_SCALE_MARGINS: ScaleMargins = { top: 1 - VOLUME_BAND, bottom: 0 };
export const VOLUME_MAIN_BOTTOM_MARGIN = 0.15;

export function syncMainPaneContentBandMargins({ model, scales, managedSeries }: Scene): void {
  const hasVolumes = [...managedSeries.values()].some(
    ({ paneId, valueSource }) => paneId === MAIN_PANE_ID && valueSource === 'volume',
  );
  const bottom = hasVolumes ? VOLUME_MAIN_BOTTOM_MARGIN : 0;
  for (const { id, position } of model.pane(MAIN_PANE_ID).priceScales) {
    const scale = scales.require(id);
    const { top } = scale.scaleMargins;
    if (position !== 'overlay' && scale.scaleMargins.bottom !== bottom)
      scale.setScaleMargins({ top, bottom });
  }
}
