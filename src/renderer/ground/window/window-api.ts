/*
 * Reaches the desktop shell through `getElectronAPI`: one part hands out the calls for the
 * window's phases, the other closes the window.
 */
import type { ElectronApi } from '@/bridge';
import { getElectronAPI } from './desktop-bridge';

export type TarvikWindowApi = Pick<ElectronApi, 'enterLoginWindow' | 'prepareAppWindow' | 'revealAppWindow'>;

/** The phases of the window; throws outside the desktop shell. */
export function requireTarvikWindowApi(): TarvikWindowApi {
  const api = getElectronAPI();
  if (!api) throw new Error('The window has no desktop shell.');
  return api;
}

/**
 * Does nothing outside the desktop shell, where `requireTarvikWindowApi` throws.
 */
export async function dismissApplicationWindow(): Promise<void> {
  await getElectronAPI()?.closeWindow();
}
