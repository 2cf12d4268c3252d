import { useQuery } from '@tanstack/react-query';
import { ArrowUpRightIcon } from 'lucide-react';
import { liveWhileTrading } from '@/http/client/poll-while-trading';
import type { OptionRankingRow } from '@/http/flow/flow-contract';
import { flowQueries } from '@/http/flow/flow-queries';
import { MINUTE_MS } from '@/shared-core/clock';
import { formatNumber, formatNumberWithChineseUnit } from '@/shared-core/format/numbers';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { nameWithMonth } from '@/shared-core/instruments/expiry';
import { parseOptionInstrumentString } from '@/shared-core/instruments/instruments';
import { useNavigation } from '../../../ground/navigation/navigation';
import ranking from '../../flow-ranking/flow-ranking.page';
import { BaseTable, type BaseTableColumn } from './BaseTable';

const MOST_TRADED = { page: 1, pageSize: 5, sortConfig: [{ id: 'volume_value', desc: true }] };

function Contract({ row }: { row: OptionRankingRow }) {
  const option = parseOptionInstrumentString(row.instrument);
  const right = option?.right.toUpperCase() ?? '';
  return (
    <span className="block truncate">
      {nameWithMonth(row.product_alias, option?.exp ?? row.exp)}
      <span className={right === 'C' ? 'text-up' : 'text-down'}>{right}</span>
      {row.strikePrice}
    </span>
  );
}

const RIGHT = { headerClassName: 'text-right', cellClassName: 'text-right' };

const COLUMNS: readonly BaseTableColumn<OptionRankingRow>[] = [
  { key: 'contract', header: '合约', colSpanClass: 'col-span-6', render: (row) => <Contract row={row} /> },
  {
    key: 'ctnPct',
    header: '涨幅',
    colSpanClass: 'col-span-3',
    ...RIGHT,
    render: ({ ctnPct }) =>
      ctnPct == null ? (
        '-'
      ) : (
        <span style={{ color: getColorByParsedNumberSign(ctnPct) }}>{formatNumber(ctnPct, 2, 2)}%</span>
      ),
  },
  {
    key: 'volume',
    header: '成交量',
    colSpanClass: 'col-span-3',
    ...RIGHT,
    render: ({ volume }) => (volume ? formatNumberWithChineseUnit(volume, 2) : '-'),
  },
];

/** The options with the largest turnover; the card leads to the whole ranking. */
export function MarketOptionRankingCard() {
  const { push } = useNavigation();
  const { data, isPending, isError } = useQuery({
    ...flowQueries.rankingPage(MOST_TRADED),
    ...liveWhileTrading(MINUTE_MS),
  });
  return (
    <div className="relative flex min-w-0 flex-col">
      <BaseTable
        title="期权排名"
        extra={
          <span className="flex items-center gap-1.5">
            {/* Another try follows by itself. */}
            {data && isError && <span className="text-2xs font-normal text-warning">更新失败</span>}
            <ArrowUpRightIcon aria-hidden="true" className="size-3.5 text-muted-foreground" />
          </span>
        }
        columns={COLUMNS}
        rows={data?.data}
        getRowKey={({ instrument }) => instrument}
        emptyTitle={isPending ? '加载中…' : isError ? '排名加载失败' : '暂无排名数据'}
        className="flex-1"
      />
      <button
        type="button"
        aria-label="查看期权排名"
        onClick={() => push(ranking.path)}
        className="absolute inset-0 rounded-lg hover:bg-foreground/2"
      />
    </div>
  );
}
