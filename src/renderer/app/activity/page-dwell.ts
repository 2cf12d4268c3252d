import { DAY_MS } from '@/shared-core/clock';
import { asFields, readStoredRecord, writeStoredRecord } from './stored-record';

const DWELL_KEY = 'quorvane-tarvik-page-dwell';

export interface DwellEntry {
  readonly pageKey: string;
  readonly durationMs: number;
  readonly date: string;
  readonly userId: string;
}

const readDwell = () => {
  const { date, identities } = readStoredRecord(DWELL_KEY);
  return { date: typeof date === 'string' ? date : undefined, identities: asFields(identities) };
};

export function addPageDwell(pageKey: string, durationMs: number, userId: string, date: string): void {
  if (durationMs <= 0) return;
  const stored = readDwell();
  if (stored.date !== undefined && stored.date !== date) return;
  const pages = asFields(stored.identities[userId]);
  const total = Math.min(DAY_MS, (Number(pages[pageKey]) || 0) + durationMs);
  writeStoredRecord(DWELL_KEY, {
    date,
    identities: { ...stored.identities, [userId]: { ...pages, [pageKey]: total } },
  });
}

/** Ends the day before, if one is still open, and yields what was used on it. */
export function rotateDwellToDate(date: string): DwellEntry[] {
  const stored = readDwell();
  // A clock that was set back must not end a day that is still to come.
  if (stored.date !== undefined && stored.date >= date) return [];
  writeStoredRecord(DWELL_KEY, { date, identities: {} });
  const ended = stored.date;
  if (ended === undefined) return [];
  return Object.entries(stored.identities).flatMap(([userId, pages]) =>
    Object.entries(asFields(pages)).map(([pageKey, durationMs]) => ({
      pageKey,
      userId,
      date: ended,
      durationMs: Number(durationMs) || 0,
    })),
  );
}
