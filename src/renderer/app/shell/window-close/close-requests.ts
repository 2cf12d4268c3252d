import { Listeners } from '@/shared-core/listeners';

const closeRequestListeners = new Listeners<void>();

export const onCloseRequest = (listener: () => void): (() => void) => closeRequestListeners.add(listener);

/** Asks the user whether the app is to quit; for the window's own close button. */
export const requestWindowCloseConfirmation = () => closeRequestListeners.notify();
