import { useSyncExternalStore } from 'react';
import { calculateTimeRemaining, expiryInstant } from '@/shared-core/instruments/days-to-expiry';
import { everySecond } from '../window/second-hand';

interface Props {
  expiry: string;
  /** Stands before the time, as long as there is any. */
  label?: string;
}

/** How long a contract still lives. It runs on by itself: on the last day an old figure is a wrong one. */
export function RemainingTime({ expiry, label = '' }: Props) {
  return useSyncExternalStore(everySecond, () => {
    const time = calculateTimeRemaining(expiry);
    return expiryInstant(expiry) > Date.now() ? label + time : time;
  });
}
