/** The steps of the content zoom. */
export const CONTENT_ZOOM_FACTORS: readonly number[] = [0.75, 0.8, 0.9, 1, 1.1, 1.25, 1.5];

export const DEFAULT_CONTENT_ZOOM = 1;

type UserId = number | string;

export const contentZoomKey = (userId: UserId) => `quorvane-tarvik-content-zoom:${userId}`;

export function readContentZoomPreference(userId: UserId): number {
  try {
    const stored = Number(localStorage.getItem(contentZoomKey(userId)));
    return CONTENT_ZOOM_FACTORS.includes(stored) ? stored : DEFAULT_CONTENT_ZOOM;
  } catch {
    return DEFAULT_CONTENT_ZOOM;
  }
}

export function persistContentZoomPreference(userId: UserId, factor: number) {
  try {
    localStorage.setItem(contentZoomKey(userId), String(factor));
  } catch {
    // The factor then lasts as long as the window.
  }
}
