import { toast } from '@/components/toast/toast';
import { onAuthSessionCleared } from '../../../ground/session/session-cleared';

const NOTICE = 'strategy-legs-left-out';

/** It stays until it is closed, or a later one takes its place: what is left of a spread may be a sold leg alone. */
export const tellOfLegsLeftOut = (names: readonly string[]) =>
  toast.warning('部分合约已移出策略', {
    id: NOTICE,
    description: `${names.join('、')} 已到期或暂无行情`,
    duration: Number.POSITIVE_INFINITY,
  });

// The strategy goes with its user.
onAuthSessionCleared(() => toast.dismiss(NOTICE));
