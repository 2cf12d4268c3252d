import { homedir } from 'node:os';
import { join, resolve } from 'node:path';
import { NO_SERVICES, type ServiceSettings } from '@/bridge';

type Environment = Readonly<Record<string, string | undefined>>;

const SERVICE_VARIABLES: Readonly<Record<keyof ServiceSettings, string>> = {
  webOrigin: 'QUORVANE_TARVIK_WEB_ORIGIN',
  businessOrigin: 'QUORVANE_TARVIK_BUSINESS_ORIGIN',
  businessToken: 'QUORVANE_TARVIK_BUSINESS_TOKEN',
  mqttBrokerUrl: 'QUORVANE_TARVIK_MQTT_URL',
  errorReportingDsn: 'QUORVANE_TARVIK_ERROR_REPORTING_DSN',
  analyticsKey: 'QUORVANE_TARVIK_ANALYTICS_KEY',
  analyticsHost: 'QUORVANE_TARVIK_ANALYTICS_HOST',
  downloadPageUrl: 'QUORVANE_TARVIK_DOWNLOAD_PAGE_URL',
  downloadsBaseUrl: 'QUORVANE_TARVIK_DOWNLOADS_BASE_URL',
  contactEmail: 'QUORVANE_TARVIK_CONTACT_EMAIL',
  contactQrCodeUrl: 'QUORVANE_TARVIK_CONTACT_QR_CODE_URL',
  publicApiOrigin: 'QUORVANE_TARVIK_PUBLIC_API_ORIGIN',
  betaGroupQrCodeUrl: 'QUORVANE_TARVIK_BETA_GROUP_QR_CODE_URL',
};

export function readServiceSettings(env: Environment): ServiceSettings {
  const entries = Object.entries(SERVICE_VARIABLES).map(([name, variable]) => [
    name,
    env[variable]?.trim() ?? '',
  ]);
  const settings: ServiceSettings = { ...NO_SERVICES, ...Object.fromEntries(entries) };
  const webOrigin = settings.webOrigin.replace(/\/+$/, '');
  const ownOrWeb = (origin: string) => origin.replace(/\/+$/, '') || webOrigin;
  return {
    ...settings,
    webOrigin,
    businessOrigin: ownOrWeb(settings.businessOrigin),
    publicApiOrigin: ownOrWeb(settings.publicApiOrigin),
  };
}

const ADDRESSES = {
  webOrigin: 'https',
  businessOrigin: 'https',
  publicApiOrigin: 'https',
  mqttBrokerUrl: 'wss',
};

/** What keeps the windows from their services. Their pages are secure ones, which call this machine alone without TLS. */
export function findAddressFaults(env: Environment): string[] {
  return Object.entries(ADDRESSES).flatMap(([setting, scheme]) => {
    const name = SERVICE_VARIABLES[setting as keyof ServiceSettings];
    const address = env[name]?.trim();
    if (!address) return [];
    const { protocol, hostname } = URL.canParse(address) ? new URL(address) : { protocol: '', hostname: '' };
    const isSecure = protocol === `${scheme}:`;
    const isLocal = protocol === `${scheme.slice(0, -1)}:` && /^(localhost|127\..+|\[::1\])$/.test(hostname);
    return isSecure || isLocal ? [] : [`${name} is "${address}"; it must begin with ${scheme}://`];
  });
}

/** Address of the page server of a development run; undefined when the built pages are used. */
export function readDevelopmentPage(env: Environment, args: readonly string[]): string | undefined {
  if (!args.includes('--dev')) return undefined;
  const port = Number.parseInt(env.PORT ?? '', 10) || 3000;
  return env.QUORVANE_TARVIK_DEV_PAGE?.replace(/\/$/, '') ?? `http://localhost:${port}`;
}

/** Where the data lies, if not at the system's usual place. A development run keeps away from the user's data. */
export function readUserDataDir(env: Environment, development: boolean): string | undefined {
  const chosen = env.QUORVANE_TARVIK_USER_DATA?.trim();
  // The gateway, which is given paths in it, runs in another folder.
  if (chosen) return resolve(chosen);
  return development ? join(homedir(), '.quorvane-tarvik-dev') : undefined;
}

/** Whom the windows call with requests of their own. */
export const serviceOriginsOf = ({
  webOrigin,
  businessOrigin,
  publicApiOrigin,
}: ServiceSettings): string[] => [
  ...new Set(
    [webOrigin, businessOrigin, publicApiOrigin].filter(Boolean).map((address) => new URL(address).origin),
  ),
];
