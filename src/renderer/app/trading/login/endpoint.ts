import type { ElectronApi } from '@/bridge';
import { rememberText } from './remember-text';

export interface Endpoint {
  readonly host: string;
  readonly port: number;
}

/** Where a gateway is looked for when neither the desktop host nor an earlier login knows one. */
const DEFAULT_CTP_SERVER: Endpoint = { host: '127.0.0.1', port: 17817 };

const CTP_LAST_SERVER_HOST_KEY = 'ctp_last_server_host';
const CTP_LAST_SERVER_PORT_KEY = 'ctp_last_server_port';

export const isValidPort = (port: number) => Number.isInteger(port) && port >= 1 && port <= 65535;

export function isSameEndpoint(recorded: Endpoint | undefined, endpoint: Endpoint): boolean {
  return recorded?.host === endpoint.host && recorded.port === endpoint.port;
}

export function loadLastCtpEndpoint(): Endpoint | undefined {
  const host = localStorage.getItem(CTP_LAST_SERVER_HOST_KEY) ?? '';
  const port = Number(localStorage.getItem(CTP_LAST_SERVER_PORT_KEY) ?? '');
  return host && isValidPort(port) ? { host, port } : undefined;
}

export function saveLastCtpEndpoint({ host, port }: Endpoint): void {
  rememberText(CTP_LAST_SERVER_HOST_KEY, host);
  rememberText(CTP_LAST_SERVER_PORT_KEY, String(port));
}

/** The gateway that the desktop host has started, else the one used last. */
export function resolveInitialEndpoint(bridge: Pick<ElectronApi, 'getCtpRuntimeEndpoint'> | null): Endpoint {
  const { host = '', port = 0 } = bridge?.getCtpRuntimeEndpoint() ?? {};
  return port === 0 ? (loadLastCtpEndpoint() ?? DEFAULT_CTP_SERVER) : { host, port };
}

export type EndpointValidation =
  | { readonly ok: true; readonly endpoint: Endpoint }
  | { readonly ok: false; readonly field: 'server' | 'port'; readonly message: string };

export function validateEndpoint(form: {
  readonly server: string;
  readonly port: string;
}): EndpointValidation {
  const host = form.server.trim();
  const port = Number(form.port);
  if (!host) return { ok: false, field: 'server', message: '请输入服务器地址' };
  if (!isValidPort(port)) return { ok: false, field: 'port', message: '请输入有效服务器端口' };
  return { ok: true, endpoint: { host, port } };
}
