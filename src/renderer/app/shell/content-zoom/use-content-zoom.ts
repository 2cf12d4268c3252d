import { useEffect, useState } from 'react';
import { syncTarvikPreferencePersonProperties } from '@/analytics/observability';
import { useKeyboardShortcut } from '../../../ground/shortcuts/use-keyboard-shortcut';
import {
  CONTENT_ZOOM_FACTORS,
  contentZoomKey,
  DEFAULT_CONTENT_ZOOM,
  persistContentZoomPreference,
  readContentZoomPreference,
} from './preference';

type UserId = number | string | undefined;

const factorOf = (userId: UserId) =>
  userId === undefined ? DEFAULT_CONTENT_ZOOM : readContentZoomPreference(userId);

/** As the tooltips of the zoom control name them. Without Shift, the key of "+" mostly types "=". */
const ZOOM_KEYS = [
  ['-', -1],
  ['+', 1],
  ['=', 1],
] as const;

/** The signed-in user's content zoom; without a user it is 1 and a change is not kept. */
export function useContentZoom(userId: UserId): [number, (factor: number) => void] {
  const [zoom, setZoom] = useState(() => ({ userId, factor: factorOf(userId) }));
  if (zoom.userId !== userId) setZoom({ userId, factor: factorOf(userId) });

  // Another window of the same user has changed it.
  useEffect(() => {
    const follow = ({ key }: StorageEvent) => {
      if (userId !== undefined && key === contentZoomKey(userId))
        setZoom({ userId, factor: factorOf(userId) });
    };
    window.addEventListener('storage', follow);
    return () => window.removeEventListener('storage', follow);
  }, [userId]);

  const change = (factor: number) => {
    setZoom({ userId, factor });
    if (userId === undefined) return;
    persistContentZoomPreference(userId, factor);
    syncTarvikPreferencePersonProperties({ zoom_factor: factor });
  };
  const stepBy = (steps: number) => {
    const factor = CONTENT_ZOOM_FACTORS[CONTENT_ZOOM_FACTORS.indexOf(zoom.factor) + steps];
    if (factor !== undefined) change(factor);
  };
  useKeyboardShortcut(
    ZOOM_KEYS.map(([value, steps]) => ({
      binding: { field: 'key', value, modKey: true, altKey: false },
      onKeyDown: () => stepBy(steps),
    })),
    userId !== undefined,
  );
  return [zoom.factor, change];
}
