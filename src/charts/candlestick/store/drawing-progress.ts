/*
 * Follows the one drawing held in overlays.progress until it is placed, and then moves it into the
 * list of its pane.
 */
import type { OverlayList } from './overlay-list';

/** The drawing that is being placed, if any. */
export function createDrawingProgress({ overlays }: { overlays: OverlayList }) {
  return {
    getProgressOverlayInfo: () => overlays.progress,
    isOverlayDrawing: () => overlays.progress?.overlay.isDrawing() ?? false,

    progressOverlayComplete(): void {
      const { progress } = overlays;
      // Safe to call after every step: an unfinished drawing stays where it is.
      if (!progress || progress.overlay.isDrawing()) return;
      overlays.add(progress.paneId, progress.overlay);
      overlays.progress = null;
    },

    updateProgressOverlayInfo(paneId: string, appointPane = false): void {
      const { progress } = overlays;
      if (!progress) return;
      // The flag is set here but not taken back by a later call without it.
      if (appointPane) progress.appointPaneFlag = true;
      progress.paneId = paneId;
      progress.overlay.override({ paneId });
    },
  };
}
