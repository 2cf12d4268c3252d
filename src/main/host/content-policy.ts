import { createHash } from 'node:crypto';
import type { ServiceSettings } from '@/bridge';

const INLINE_SCRIPT = /<script>(.*?)<\/script>/gs;

export const hashSource = (script: string): string =>
  `'sha256-${createHash('sha256').update(script).digest('base64')}'`;

/**
 * What a page of the app's own may load and whom it may talk to: itself and the services that the settings name.
 * Of scripts in the text only those run that were built into the page.
 */
export function createContentPolicy(services: ServiceSettings): (html: string) => string {
  const originsOf = (...names: (keyof ServiceSettings)[]) =>
    names.flatMap((name) => (URL.canParse(services[name]) ? [new URL(services[name]).origin] : []));
  const connections = originsOf(
    'webOrigin',
    'businessOrigin',
    'publicApiOrigin',
    'mqttBrokerUrl',
    'errorReportingDsn',
    'analyticsHost',
  );
  const pictures = originsOf('webOrigin', 'contactQrCodeUrl', 'betaGroupQrCodeUrl');

  return (html) => {
    const scripts = [...html.matchAll(INLINE_SCRIPT)].map(([, script = '']) => hashSource(script));
    const rules: Record<string, readonly string[]> = {
      'default-src': ["'self'"],
      'script-src': ["'self'", ...scripts],
      // Charts and the layout of tables set styles on their elements.
      'style-src': ["'self'", "'unsafe-inline'"],
      'img-src': ["'self'", 'data:', 'blob:', ...pictures],
      'font-src': ["'self'", 'data:'],
      'media-src': ["'self'", 'data:', 'blob:', ...originsOf('downloadsBaseUrl')],
      'connect-src': ["'self'", 'data:', 'blob:', ...connections],
      'worker-src': ["'self'", 'blob:'],
      // Tutorials are pages of the service and of outside sites; a frame has no way to the main process.
      'frame-src': ['https:', ...originsOf('webOrigin')],
      'object-src': ["'none'"],
      'base-uri': ["'none'"],
      'form-action': ["'none'"],
      'frame-ancestors': ["'none'"],
    };
    return Object.entries(rules)
      .map(([name, sources]) => [name, ...new Set(sources)].join(' '))
      .join('; ');
  };
}
