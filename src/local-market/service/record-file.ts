import { mkdirSync, readFileSync, renameSync } from 'node:fs';
import { open, rename } from 'node:fs/promises';
import { dirname } from 'node:path';

export interface Table<T> {
  get(id: string): T | undefined;
  values(): T[];
  entries(): [string, T][];
  set(id: string, record: T): void;
  delete(id: string): void;
}

const RETRY_MS = 2000;

type Records = Record<string, Record<string, unknown>>;

/**
 * All that users leave behind, in one JSON file. A write goes to a file beside it, reaches the disk and then takes
 * the old one's place, so a crash at any moment leaves a whole file: the old or the new one.
 */
export class RecordFile {
  readonly #path: string;
  readonly #records: Records;
  #writing: Promise<void> | undefined;
  #changed = false;
  #isFailing = false;

  constructor(path: string) {
    this.#path = path;
    mkdirSync(dirname(path), { recursive: true, mode: 0o700 });
    this.#records = readRecords(path);
  }

  table<T>(name: string): Table<T> {
    this.#records[name] ??= {};
    const rows = this.#records[name];
    return {
      get: (id) => (Object.hasOwn(rows, id) ? (rows[id] as T) : undefined),
      values: () => Object.values(rows) as T[],
      entries: () => Object.entries(rows) as [string, T][],
      set: (id, record) => {
        rows[id] = record;
        this.#save();
      },
      delete: (id) => {
        delete rows[id];
        this.#save();
      },
    };
  }

  /** Resolves once everything changed so far is on the disk, or cannot get there. */
  async flush(): Promise<void> {
    if (this.#changed) this.#save();
    await this.#writing;
  }

  #save(): void {
    this.#changed = true;
    this.#writing ??= this.#writeWhileChanged()
      .then(
        () => {
          this.#isFailing = false;
        },
        (error: Error) => this.#tryLater(error),
      )
      .finally(() => {
        this.#writing = undefined;
      });
  }

  /** A full disk stops nobody: the records are all here, and it may have room again. */
  #tryLater(error: Error): void {
    if (!this.#isFailing) console.error(`${this.#path} could not be written: ${error.message}`);
    this.#isFailing = true;
    this.#changed = true;
    setTimeout(() => this.#changed && this.#save(), RETRY_MS).unref();
  }

  async #writeWhileChanged(): Promise<void> {
    // Changes of one turn of the event loop share a write.
    await Promise.resolve();
    while (this.#changed) {
      this.#changed = false;
      const file = await open(`${this.#path}.new`, 'w', 0o600);
      try {
        await file.writeFile(JSON.stringify(this.#records));
        await file.sync();
      } finally {
        await file.close();
      }
      await rename(`${this.#path}.new`, this.#path);
    }
  }
}

function readRecords(path: string): Records {
  let text: string;
  try {
    text = readFileSync(path, 'utf8');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return {};
    throw error;
  }
  try {
    return JSON.parse(text) as Records;
  } catch {
    // Not written by us: keep it for whoever wants to look, and begin anew.
    renameSync(path, `${path}.unreadable`);
    console.warn(`${path} could not be read and was set aside as ${path}.unreadable`);
    return {};
  }
}
