import type { PacedQueryType, QueryManager } from '../queries/query-manager';

/** An answer with a row that cannot be read lacks something: it counts as none. */
export class IncompleteAnswers {
  readonly #queries: Pick<QueryManager, 'noteIncomplete'>;
  readonly #incomplete = new Set<PacedQueryType>();

  constructor(queries: Pick<QueryManager, 'noteIncomplete'>) {
    this.#queries = queries;
  }

  noteUnreadable(type: PacedQueryType): void {
    this.#incomplete.add(type);
  }

  /** The last row has come. */
  end(type: PacedQueryType): void {
    if (this.#incomplete.delete(type)) this.#queries.noteIncomplete(type);
  }
}
