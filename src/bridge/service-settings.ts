/**
 * Where the services are that the app talks to. They come from the main process's environment and are the
 * same in every window. An empty text means that there is no such service: whoever would use it stays silent.
 * No user's secret belongs here, for every page can read it.
 */
export interface ServiceSettings {
  /** Origin of the Quorvane service, without a trailing slash; its REST interface lies below "/api". */
  readonly webOrigin: string;
  /** Origin of the market research, without a trailing slash. */
  readonly businessOrigin: string;
  /** Authorises the app itself there, not its user. */
  readonly businessToken: string;
  /** WebSocket address of the live-data broker. */
  readonly mqttBrokerUrl: string;
  readonly errorReportingDsn: string;
  readonly analyticsKey: string;
  readonly analyticsHost: string;
  readonly downloadPageUrl: string;
  /** Below it lie the films of the help. */
  readonly downloadsBaseUrl: string;
  readonly contactEmail: string;
  readonly contactQrCodeUrl: string;
  /** Origin of the public data API, without a trailing slash. */
  readonly publicApiOrigin: string;
  /** The picture that leads to the chat group of those who use the public data API. */
  readonly betaGroupQrCodeUrl: string;
}

export const SERVICE_SETTINGS_GLOBAL = 'quorvaneServiceSettings';

export const NO_SERVICES: ServiceSettings = Object.freeze({
  webOrigin: '',
  businessOrigin: '',
  businessToken: '',
  mqttBrokerUrl: '',
  errorReportingDsn: '',
  analyticsKey: '',
  analyticsHost: '',
  downloadPageUrl: '',
  downloadsBaseUrl: '',
  contactEmail: '',
  contactQrCodeUrl: '',
  publicApiOrigin: '',
  betaGroupQrCodeUrl: '',
});

/** The settings that the bridge script put into this window. */
export function getServiceSettings(): ServiceSettings {
  const installed = (globalThis as Record<string, unknown>)[SERVICE_SETTINGS_GLOBAL];
  return (installed as ServiceSettings | undefined) ?? NO_SERVICES;
}
