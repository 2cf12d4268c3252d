import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { WEB_ORIGIN } from '../../../ground/window/web-origin';

export const TARVIK_HELP_LINKS = {
  disclaimer: `${WEB_ORIGIN}/tarvik/disclaimer`,
  privacy: `${WEB_ORIGIN}/tarvik/privacy`,
} as const;

/** Opens a page of the web site in the system's browser. */
export function openHelpLink(url: string): void {
  const api = getElectronAPI();
  // The main process notes what it refuses or cannot open.
  if (api) api.openExternalUrl(url).catch(() => {});
  else window.open(url, '_blank', 'noopener,noreferrer');
}
