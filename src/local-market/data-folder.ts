import { homedir } from 'node:os';
import { join } from 'node:path';

/** Where the simulated market keeps its records, and where its running programs can be found. */
export const localDataFolder = (env: Readonly<Record<string, string | undefined>>): string =>
  env.QUORVANE_TARVIK_LOCAL_DATA ?? join(homedir(), '.quorvane-tarvik-local');
