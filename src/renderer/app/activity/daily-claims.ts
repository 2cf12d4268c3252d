import { shanghaiDateAt } from './shanghai-days';
import { asFields, readStoredRecord, writeStoredRecord } from './stored-record';

const CLAIM_KEY = 'quorvane-tarvik-daily-active';

export interface DailyClaim {
  /** The date to report the use of the app for, if that is this window's to do. */
  readonly appDate?: string;
  readonly pageDate?: string;
}

/** The users who were reported already, each in a line of its own. */
type Slot = string;

/** Each user is reported once a day for the app and for each page, by whichever window comes first. */
export function claimDaily(pageKey: string | undefined, userId: string | undefined): DailyClaim {
  if (!userId) return {};
  const date = shanghaiDateAt(Date.now());
  const stored = readStoredRecord(CLAIM_KEY);
  const known = stored.date === date ? stored : {};
  const pages = asFields(known.pages);
  const app = claimSlot(known.app, userId);
  const page = pageKey === undefined ? undefined : claimSlot(pages[pageKey], userId);
  if (!app && !page) return {};
  writeStoredRecord(CLAIM_KEY, {
    date,
    app: app ?? known.app,
    pages: page && pageKey !== undefined ? { ...pages, [pageKey]: page } : pages,
  });
  return { ...(app && { appDate: date }), ...(page && { pageDate: date }) };
}

/** The slot with the user in it; nothing when he was there. */
function claimSlot(stored: unknown, userId: string): Slot | undefined {
  const users = typeof stored === 'string' ? stored.split('\n') : [];
  return users.includes(userId) ? undefined : [...users, userId].join('\n');
}
