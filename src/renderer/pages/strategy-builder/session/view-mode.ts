import { createWebStorageAdapter } from '../../../ground/window/web-storage';
import type { SessionViewMode } from '../../../shared/payoff/sessions/session-types';

/** The view that the user has chosen last. */
export const viewModeStorage = createWebStorageAdapter<SessionViewMode>(
  localStorage,
  'strategy-builder:view-mode',
  (stored) => (stored === 'chart' || stored === 'table' ? stored : undefined),
);
