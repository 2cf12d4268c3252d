import { create } from 'zustand';
import type { FeedbackNotification } from '@/bridge';

type StopChange = NonNullable<NonNullable<FeedbackNotification['action']>['changesStop']>;

/** The change of a stop order that the user has asked for in a notice; the workspace opens it. */
export const useAskedStopChange = create<{ readonly asked: StopChange | undefined }>()(() => ({
  asked: undefined,
}));
