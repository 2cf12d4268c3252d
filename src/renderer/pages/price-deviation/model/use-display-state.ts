import { useSyncExternalStore } from 'react';
import type { DevlensFeed } from '@/http/deviations/deviations-contract';
import { SECOND_MS } from '@/shared-core/clock';
import { type DisplayState, displayState } from './event-state';

const STEP_MS = 5 * SECOND_MS;
/** Seconds after which the newest price says nothing of the present. */
const STALE_AFTER = 60;

function everyStep(look: () => void): () => void {
  const timer = setInterval(look, STEP_MS);
  return () => clearInterval(timer);
}

/** What the scan is doing now. The page is only drawn anew when that is something else. */
export const useDisplayState = (feed: DevlensFeed | undefined, isUnavailable: boolean): DisplayState =>
  useSyncExternalStore(everyStep, () => displayState(feed, Date.now(), STALE_AFTER, isUnavailable));
