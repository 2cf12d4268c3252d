import { useEffect } from 'react';
import { getElectronAPI } from '../ground/window/desktop-bridge';

const FADE_MS = 240;

/**
 * Takes the boot splash away once the interface behind it has been painted, and reports that the page runs.
 * `hasFailed`: an error has taken the interface's place.
 */
export function BootSplashDismiss({ hasFailed = false }: { hasFailed?: boolean }) {
  useEffect(() => {
    const splash = document.getElementById('boot-splash');
    if (!splash) return;
    let removal: ReturnType<typeof setTimeout> | undefined;
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => {
        if (!hasFailed) getElectronAPI()?.notifyRendererReady();
        splash.classList.add('boot-splash-hide');
        removal = setTimeout(() => splash.remove(), FADE_MS);
      });
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(removal);
    };
  }, [hasFailed]);
  return null;
}
