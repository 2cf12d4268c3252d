import { createWriteStream, mkdirSync, readFileSync, type WriteStream } from 'node:fs';
import { dirname } from 'node:path';

/** One answered call of the public API. */
export interface ApiCall {
  /** On the market's clock. */
  time: number;
  path: string;
  /** The id of its operation, or empty. */
  route: string;
  status: number;
  latencyMs: number;
  errorCode: string | null;
  requestId: string;
}

type Line = ApiCall & { caller: string };

/** All calls, a line of a file for each. */
export class CallLog {
  readonly #calls = new Map<string, ApiCall[]>();
  readonly #file: WriteStream;

  constructor(path: string) {
    mkdirSync(dirname(path), { recursive: true, mode: 0o700 });
    for (const { caller, ...call } of readLines(path)) this.#keep(caller, call);
    this.#file = createWriteStream(path, { flags: 'a', mode: 0o600 });
    // The calls are all here; a full disk stops nobody.
    this.#file.on('error', (error) => console.error(`${path} could not be written: ${error.message}`));
  }

  add(caller: string, call: ApiCall): void {
    this.#keep(caller, call);
    const line: Line = { caller, ...call };
    this.#file.write(`${JSON.stringify(line)}\n`);
  }

  of(caller: string): readonly ApiCall[] {
    return this.#calls.get(caller) ?? [];
  }

  close(): Promise<void> {
    return new Promise((resolve) => {
      if (this.#file.destroyed) resolve();
      else this.#file.once('close', resolve).end();
    });
  }

  #keep(caller: string, call: ApiCall): void {
    const calls = this.#calls.get(caller);
    if (calls) calls.push(call);
    else this.#calls.set(caller, [call]);
  }
}

function readLines(path: string): Line[] {
  let text: string;
  try {
    text = readFileSync(path, 'utf8');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return [];
    throw error;
  }
  return text.split('\n').flatMap((line) => {
    try {
      return [JSON.parse(line) as Line];
    } catch {
      // The last line of a service that was stopped while it wrote.
      return [];
    }
  });
}
