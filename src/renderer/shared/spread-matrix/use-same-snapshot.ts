import { useEffect, useRef } from 'react';
import type { SpreadMeta } from '@/http/spreads/spreads-contract';
import type { SpreadPollResult } from './use-spread-polling';

type Poll = SpreadPollResult<{ meta: SpreadMeta }>;

/** A list and the detail of one of its rows tell of the same minute: whichever is behind reads at once. */
export function useSameSnapshot(list: Poll, detail: Poll): void {
  const asked = useRef('');
  const [own, other] = [list.data?.meta, detail.data?.meta];
  const [retryList, retryDetail] = [list.retry, detail.retry];
  useEffect(() => {
    if (!own || !other || own.snapshot_id === other.snapshot_id) return;
    const isListBehind = own.observation_at < other.observation_at;
    const { snapshot_id: wanted } = isListBehind ? other : own;
    if (asked.current === wanted) return;
    asked.current = wanted;
    if (isListBehind) retryList();
    else retryDetail();
  }, [own, other, retryList, retryDetail]);
}
