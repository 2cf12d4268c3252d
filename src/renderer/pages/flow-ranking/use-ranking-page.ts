import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo, useState } from 'react';
import { useLastAnswer } from '@/components/query-state/use-last-answer';
import type { RankingBody } from '@/http/flow/flow-contract';
import { flowQueries } from '@/http/flow/flow-queries';

type RankingOrder = Pick<RankingBody, 'conditions' | 'sortConfig'>;

/** The ranking one page at a time; another order or other conditions begin at the first. */
export function useRankingPage({ conditions, sortConfig }: RankingOrder, view: string) {
  const list = useMemo(() => JSON.stringify([conditions, sortConfig, view]), [conditions, sortConfig, view]);
  const [chosen, setChosen] = useState({ list, page: 1 });
  if (chosen.list !== list) setChosen({ list, page: 1 });
  const page = chosen.list === list ? chosen.page : 1;
  const asked = useQuery(flowQueries.rankingPage({ conditions, sortConfig, page, pageSize: 50 }));
  const query = { ...asked, ...useLastAnswer(asked) };

  // Fewer options may meet the conditions now than when the page was chosen.
  const { data, isFormer } = query;
  const lastPage = data && Math.max(1, Math.ceil(data.totalCount / data.pageSize));
  useEffect(() => {
    if (lastPage && page > lastPage && !isFormer) setChosen({ list, page: lastPage });
  }, [list, page, lastPage, isFormer]);

  const [setPage] = useState(() => (next: number) => setChosen((current) => ({ ...current, page: next })));
  return { query, list, page, setPage };
}
