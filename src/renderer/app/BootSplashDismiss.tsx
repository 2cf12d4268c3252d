import { useEffect } from 'react';
import { getElectronAPI } from '../ground/window/desktop-bridge';

const FADE_MS = 240;

/** Takes the boot splash away once the interface behind it has been painted, and has the window shown. */
export function BootSplashDismiss() {
  useEffect(() => {
    const splash = document.getElementById('boot-splash');
    if (!splash) return;
    let removal: ReturnType<typeof setTimeout> | undefined;
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => {
        getElectronAPI()?.notifyRendererReady();
        splash.classList.add('boot-splash-hide');
        removal = setTimeout(() => splash.remove(), FADE_MS);
      });
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(removal);
    };
  }, []);
  return null;
}
