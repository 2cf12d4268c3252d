import { toast } from '@/components/toast/toast';
import { type ChangeOutcome, settleChange } from '@/http/client/settle-change';
import { whileSignedIn } from '../session/while-signed-in';

/**
 * Settles a change to the service, with a notice that stands for as long as nobody knows what has become of it. Whoever
 * signs in meanwhile hears nothing of it.
 */
export async function settleWithNotice<Result>(
  /** "删除结果未知" */
  unknown: string,
  send: () => Promise<Result>,
  outcome: Omit<ChangeOutcome<Result>, 'onUnknown'>,
): Promise<Result> {
  const told = new AbortController();
  const onUnknown = () => {
    if (outcome.signal.aborted) return;
    const notice = toast.loading(unknown, { description: '正在确认...' });
    for (const end of [told.signal, outcome.signal]) {
      end.addEventListener('abort', () => toast.dismiss(notice), { once: true });
    }
  };
  try {
    return await whileSignedIn(settleChange(send, { ...outcome, onUnknown }));
  } finally {
    told.abort();
  }
}
