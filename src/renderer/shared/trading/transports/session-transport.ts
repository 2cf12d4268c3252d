import { invoke, send } from './ctp-bridge';

export interface CtpSessionTransport {
  /** Completes once the gateway is connected and its sites are known. */
  connect(host: string, port: number, relogin?: boolean): Promise<void>;
  /** One way: how the login goes on shows in the trading state. */
  login(userId: string, password: string, siteId: string, startMd?: boolean): void;
  logout(): Promise<void>;
}

export function createCtpElectronSessionTransport(): CtpSessionTransport {
  return {
    connect: (host, port, relogin) => invoke({ type: 'connect', host, port, ...(relogin && { relogin }) }),
    login: (userId, password, siteId, startMd) =>
      send({ type: 'login', userId, password, siteId, ...(startMd !== undefined && { startMd }) }),
    logout: () => invoke({ type: 'logout' }),
  };
}
