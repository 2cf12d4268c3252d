import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** Where the running gateway listens, and the word that opens its door. */
export interface GatewayAddress {
  readonly port: number;
  readonly token: string;
}

const fileIn = (dataFolder: string) => join(dataFolder, 'gateway.json');

export function writeGatewayAddress(dataFolder: string, { port, token }: GatewayAddress): void {
  mkdirSync(dataFolder, { recursive: true, mode: 0o700 });
  writeFileSync(fileIn(dataFolder), JSON.stringify({ port, token }), { mode: 0o600 });
}

export function readGatewayAddress(dataFolder: string): GatewayAddress {
  try {
    return JSON.parse(readFileSync(fileIn(dataFolder), 'utf8')) as GatewayAddress;
  } catch {
    throw new Error('No trading gateway is running.');
  }
}
