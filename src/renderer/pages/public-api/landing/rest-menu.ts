import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import type { OpenApiDocument } from '@/http/public-api/public-api-contract';
import { isRecord } from '@/shared-core/records';
import { PUBLIC_API_ORIGIN } from '../access/origin';
import { loadOpenApiDocument } from '../docs/model/public-docs';

export interface RestGroup {
  readonly key: string;
  readonly title: string;
  readonly count: number;
}

/** Shown until the published document has come. */
const KNOWN_GROUPS: readonly RestGroup[] = [
  { key: 'reference', title: '参考数据', count: 8 },
  { key: 'volatility', title: '波动率', count: 14 },
  { key: 'option-flow', title: '期权异动与资金流', count: 5 },
  { key: 'market', title: '市场概览', count: 1 },
  { key: 'option-contract', title: '期权链与合约', count: 4 },
  { key: 'option-positioning', title: '持仓与成交分析', count: 10 },
  { key: 'quotes', title: '行情与历史数据', count: 5 },
  { key: 'futures', title: '期货', count: 8 },
];

const METHODS = ['get', 'post', 'put', 'patch', 'delete', 'head', 'options'];

/** How many operations each tag has; an operation belongs to its first tag alone. */
export function countRestGroups({ paths, tags = [] }: OpenApiDocument): RestGroup[] {
  const firstTags = Object.values(paths).flatMap((methods) =>
    Object.entries(methods)
      .filter(([method, operation]) => METHODS.includes(method) && isRecord(operation))
      .map(([, operation]) => operation.tags?.[0]),
  );
  return tags
    .map(({ name, description }) => ({
      key: name,
      title: description?.trim() || name,
      count: firstTags.filter((tag) => tag === name).length,
    }))
    .filter(({ count }) => count > 0);
}

export function useRestDocsMenu() {
  const { data: counted } = useQuery({
    queryKey: ['public-api', 'openapi'],
    queryFn: ({ signal }) => loadOpenApiDocument(PUBLIC_API_ORIGIN, signal),
    retry: false,
    // A document of another shape fails here, and the known groups stay.
    select: countRestGroups,
  });
  return useMemo(() => {
    const groups = counted?.length ? counted : KNOWN_GROUPS;
    return { groups, total: groups.reduce((sum, { count }) => sum + count, 0) };
  }, [counted]);
}
