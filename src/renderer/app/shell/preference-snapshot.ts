import { readTarvikTheme } from '../../ground/window/theme/use-tarvik-theme';
import { readContentZoomPreference } from './content-zoom/preference';

/** The user's look of the application, as usage events carry it. */
export function getTarvikPreferenceSnapshot(userId: number | string) {
  return { theme: readTarvikTheme(), zoom_factor: readContentZoomPreference(userId) };
}
