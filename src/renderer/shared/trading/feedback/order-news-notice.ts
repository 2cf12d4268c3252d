import { createSeenClock } from '@/components/toast/notice-clock';
import { toast } from '@/components/toast/toast';
import { createOrderNews } from './order-news';

const NOTICE_ID = 'order-news';

let seenClock: (() => number) | undefined;

/** The window's only one. */
export const orderNews = createOrderNews({
  now() {
    seenClock ??= createSeenClock();
    return seenClock();
  },
  show({ lines: [newest, ...others], short, duration, corrects, onEnd }) {
    toast.success(newest, {
      id: NOTICE_ID,
      corrects,
      short,
      duration,
      description: others.join('\n'),
      descriptionClassName: 'whitespace-pre-line',
      onAutoClose: onEnd,
      onDismiss: onEnd,
    });
  },
  dismiss: () => toast.dismiss(NOTICE_ID),
});
