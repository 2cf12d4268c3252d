import type { User } from '../account/account-book';
import type { RecordFile, Table } from '../record-file';

/** One kind of thing that users keep with the service, a list for each of them. */
export interface Belonging<T> {
  of(user: Pick<User, 'id'>): readonly T[];
  put(user: Pick<User, 'id'>, items: readonly T[]): void;
  /** Everybody's. */
  all(): T[];
}

/** What users keep with the service beside their account. It goes when they go. */
export class Belongings {
  readonly #rows: Table<Readonly<Record<string, readonly unknown[]>>>;

  constructor(records: RecordFile) {
    this.#rows = records.table('belongings');
  }

  kind<T>(name: string): Belonging<T> {
    return {
      of: ({ id }) => (this.#rows.get(String(id))?.[name] ?? []) as T[],
      put: ({ id }, items) => this.#rows.set(String(id), { ...this.#rows.get(String(id)), [name]: items }),
      all: () => this.#rows.values().flatMap((row) => (row[name] ?? []) as T[]),
    };
  }

  remove({ id }: Pick<User, 'id'>): void {
    this.#rows.delete(String(id));
  }
}
