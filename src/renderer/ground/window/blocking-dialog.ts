import { DIALOGS } from '@/ui/dialogs';

/** A dialog, a panel or a list that is open has the keyboard: keys for the page below it would come as a surprise. */
export const isBlockingDialogOpen = (): boolean => document.querySelector(DIALOGS) !== null;
