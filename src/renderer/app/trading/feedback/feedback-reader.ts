import type { CtpFeedback, FeedbackNotification } from '@/bridge';

const DUPLICATE_WITHIN_MS = 1500;

export interface FeedbackOutlets {
  readonly isLoginRoute: () => boolean;
  /** False until the window knows the trading state: what it hears before is old. */
  readonly isSoundEnabled: () => boolean;
  readonly playSound: (sound: string) => void;
  readonly showDialog: (notification: FeedbackNotification) => void;
  readonly showToast: (notification: FeedbackNotification) => void;
  /** Takes what is not meant for the login page. */
  readonly hold: (notification: FeedbackNotification) => void;
}

/** Decides what the user sees and hears of the main process's feedback. */
export function createFeedbackReader(outlets: FeedbackOutlets): (feedback: CtpFeedback) => void {
  let lastToast: { readonly key: string; readonly at: number } | undefined;

  const isRepeated = ({ dedupKey, description, title }: FeedbackNotification) => {
    const toast = { key: dedupKey || description || title, at: Date.now() };
    if (lastToast?.key === toast.key && toast.at - lastToast.at < DUPLICATE_WITHIN_MS) return true;
    lastToast = toast;
    return false;
  };

  return (feedback) => {
    const play = () => {
      if (feedback.sound && outlets.isSoundEnabled()) outlets.playSound(feedback.sound);
    };
    if (feedback.type === 'sound') {
      play();
      return;
    }
    if (feedback.suppressOnLoginRoute && outlets.isLoginRoute()) {
      outlets.hold(feedback);
      // What is on the screen already must not stay untrue until its user is back.
      if (feedback.corrects) outlets.showToast(feedback);
      return;
    }
    const isDialog = feedback.presentation === 'dialog';
    if (!isDialog && isRepeated(feedback)) return;
    if (feedback.playSound) play();
    if (isDialog) outlets.showDialog(feedback);
    else outlets.showToast(feedback);
  };
}
