import { installManners } from './page-manners';
import type { PageSettings } from './page-messages';
import { connectPage } from './page-transport';
import { decodePayload, encodePayload } from './payload';

/** What runs in every document of a window before its own scripts. Only the app's own pages get the bridge. */
export function pageScriptSource(settings: PageSettings, bridgeScript: string): string {
  return `{
  const settings = ${JSON.stringify(settings)};
  const link = (${connectPage})(settings, (${encodePayload}), (${decodePayload}));
  if (link) {
    (${installManners})(settings, link);
    (${bridgeScript}
    )(link.transport);
  }
}`;
}
