import { useEffect, useState } from 'react';
import { syncTarvikPreferencePersonProperties } from '@/analytics/observability';
import {
  contentZoomKey,
  DEFAULT_CONTENT_ZOOM,
  persistContentZoomPreference,
  readContentZoomPreference,
} from './preference';

type UserId = number | string | undefined;

const factorOf = (userId: UserId) =>
  userId === undefined ? DEFAULT_CONTENT_ZOOM : readContentZoomPreference(userId);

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
  return [zoom.factor, change];
}
