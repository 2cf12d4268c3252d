import { parseArgs } from 'node:util';

export interface LaunchOptions {
  /** Where the gateway keeps its files. */
  readonly dataRoot: string;
  /** Names the brokers' trading lines. */
  readonly sitesCatalog: string;
  readonly host: string;
  readonly port: number;
}

/** The command line that the terminal starts its gateway with. */
export function readLaunchOptions(args: readonly string[]): LaunchOptions {
  const { values } = parseArgs({
    args: [...args],
    options: {
      'install-root': { type: 'string' },
      'data-root': { type: 'string' },
      'sites-catalog': { type: 'string' },
      port: { type: 'string', short: 'p' },
      'listen-host': { type: 'string', default: '127.0.0.1' },
    },
  });
  const port = Number(values.port);
  if (!values['data-root'] || !values['sites-catalog'] || !Number.isInteger(port)) {
    throw new Error('Usage: morix --data-root FOLDER --sites-catalog FILE -p PORT [--listen-host HOST]');
  }
  return {
    dataRoot: values['data-root'],
    sitesCatalog: values['sites-catalog'],
    host: values['listen-host'],
    port,
  };
}
