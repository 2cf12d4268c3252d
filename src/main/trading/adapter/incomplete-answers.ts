import type { PacedQueryType, QueryManager } from '../queries/query-manager';

/** A code that stays unreadable does not become readable by asking for ever. */
const MOST_TRIES = 3;

/** An answer with a row that cannot be read lacks something: it is asked for again. */
export class IncompleteAnswers {
  private readonly queries: Pick<QueryManager, 'enqueue'>;
  private readonly incomplete = new Set<PacedQueryType>();
  private readonly tries = new Map<PacedQueryType, number>();

  constructor(queries: Pick<QueryManager, 'enqueue'>) {
    this.queries = queries;
  }

  noteUnreadable(type: PacedQueryType): void {
    this.incomplete.add(type);
  }

  /** The last row has come. */
  end(type: PacedQueryType): void {
    const tries = this.incomplete.delete(type) ? (this.tries.get(type) ?? 0) + 1 : 0;
    this.tries.set(type, tries);
    if (tries > 0 && tries <= MOST_TRIES) this.queries.enqueue({ type, source: 'unreadable_row' });
  }
}
