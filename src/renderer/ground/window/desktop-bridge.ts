import type { ElectronApi } from '@/bridge';

/** The window's bridge to the main process, or null where the page runs outside the desktop shell. */
export function getElectronAPI(): ElectronApi | null {
  return (globalThis as { electronAPI?: ElectronApi }).electronAPI ?? null;
}
