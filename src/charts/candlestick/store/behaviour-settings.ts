/*
 * Holds the layout defaults, zoom anchors and hotkey settings of one chart. The getters hand out
 * the live objects and the setters change these in place, so a holder sees later changes.
 */
import {
  getDefaultLayoutOptions,
  type HotkeySettings,
  type LayoutOptions,
  type ZoomAnchor,
  type ZoomAnchorType,
} from '../options';
import type { DeepPartial } from '../styles/style-types';
import { merge } from '../utils/merge';

/** What new panes and axes begin with, and how the chart answers the hands. */
export function createBehaviourSettings() {
  const layoutOptions = getDefaultLayoutOptions();
  const zoomAnchor: ZoomAnchor = { main: 'cursor', xAxis: 'cursor' };
  const hotkey: HotkeySettings = { enabled: true, exclude: [] };

  return {
    getLayoutOptions: () => layoutOptions,
    setLayoutOptions(options: DeepPartial<LayoutOptions>): void {
      merge(layoutOptions, options);
    },

    getZoomAnchor: () => zoomAnchor,
    setZoomAnchor(anchor: ZoomAnchorType | Partial<ZoomAnchor>): void {
      merge(zoomAnchor, typeof anchor === 'string' ? { main: anchor, xAxis: anchor } : anchor);
    },

    getHotKey: () => hotkey,
    setHotkey({ enabled, exclude }: Partial<HotkeySettings>): void {
      // Tested against undefined, because false is a real setting.
      if (enabled !== undefined) hotkey.enabled = enabled;
      // Copied, so that later changes to the caller's list have no effect here.
      if (exclude) hotkey.exclude = [...exclude];
    },
  };
}
