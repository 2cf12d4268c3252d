import { addPageDwell, type DwellEntry, rotateDwellToDate } from './page-dwell';
import { splitByShanghaiDays } from './shanghai-days';

/** Whoever does nothing for this long has turned to something else. */
const IDLE_TIMEOUT_MS = 60_000;

export interface UsedPage {
  readonly pageKey: string | undefined;
  readonly userId: string | undefined;
}

const isVisible = () => document.visibilityState === 'visible';

/** Measures how long a page is in use: on the screen, with the user doing something. */
export class PageEngagement {
  #activeSince: number | undefined;
  #lastInteractionAt = 0;

  begin({ pageKey }: UsedPage): void {
    this.#activeSince = pageKey && isVisible() ? Date.now() : undefined;
  }

  noteInteraction({ pageKey, userId }: UsedPage): void {
    this.#lastInteractionAt = Date.now();
    if (this.#activeSince === undefined && pageKey && userId && isVisible()) {
      this.#activeSince = this.#lastInteractionAt;
    }
  }

  /** Credits the page with its use so far. Yields the use of days that have ended by that. */
  persist({ pageKey, userId }: UsedPage, endedAt = Date.now()): DwellEntry[] {
    const activeSince = this.#activeSince;
    this.#activeSince = undefined;
    if (!pageKey || !userId || activeSince === undefined) return [];
    const idleFrom = this.#lastInteractionAt + IDLE_TIMEOUT_MS;
    if (isVisible() && idleFrom > endedAt) this.#activeSince = endedAt;
    return splitByShanghaiDays(activeSince, Math.min(endedAt, idleFrom)).flatMap(({ date, durationMs }) => {
      const ended = rotateDwellToDate(date);
      addPageDwell(pageKey, durationMs, userId, date);
      return ended;
    });
  }

  /** Ends the use of a page that nobody has touched for a while, at the moment at which that while was over. */
  persistWhenIdle(page: UsedPage): DwellEntry[] {
    const idleFrom = this.#lastInteractionAt + IDLE_TIMEOUT_MS;
    return this.#activeSince !== undefined && Date.now() >= idleFrom ? this.persist(page, idleFrom) : [];
  }
}
