import { cn } from '@/ui/cn';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import type { TimeValueReference } from '../model/references';
import { cashLabel, formatCount, formatInColumn, formatTime } from '../model/texts';
import { NumberField } from './NumberField';

/** For whom, and for how many lots, the amounts are shown. */
export interface Stake {
  readonly side: 'sell' | 'buy';
  /** As typed. */
  readonly lots: string;
}

export const INITIAL_STAKE: Stake = { side: 'sell', lots: '1' };

const readLots = (text: string) => {
  const lots = text.trim() === '' ? Number.NaN : Number(text);
  return Number.isSafeInteger(lots) && lots > 0 ? lots : undefined;
};

const HEADS = [
  '类型 / 行权价',
  '参考价格 / 点',
  '剩余时间价值 / 元',
  '1小时后理论盈亏 / 元',
  '24小时后理论盈亏 / 元',
  '依据 / 估值时点',
];

const Small = ({ children }: { children: React.ReactNode }) => (
  <span className="block text-[11px]/4 text-muted-foreground">{children}</span>
);

interface Props {
  rows: readonly TimeValueReference[];
  selected: string | undefined;
  onPick: (contractId: string) => void;
  stake: Stake;
  onStakeChange: (stake: Stake) => void;
}

/** What every strike of a month is worth in theory, and what time does to it. */
export function ReferenceTable({ rows, selected, onPick, stake, onStakeChange }: Props) {
  const lots = readLots(stake.lots);
  return (
    <section aria-label="全部行权价时间衰减明细" className="grid gap-2">
      <div className="flex flex-wrap items-center gap-2">
        <h3 className="mr-2 font-medium">各行权价</h3>
        <span className="text-muted-foreground">方向</span>
        <Select
          value={stake.side}
          onValueChange={(side) => onStakeChange({ ...stake, side: side === 'buy' ? 'buy' : 'sell' })}
        >
          <SelectTrigger size="xs" aria-label="时间衰减持仓方向">
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value="sell">卖出</SelectItem>
            <SelectItem value="buy">买入</SelectItem>
          </SelectContent>
        </Select>
        <span className="text-muted-foreground">手数</span>
        <NumberField
          size="xs"
          min={1}
          step={1}
          className="w-20"
          aria-label="时间衰减手数"
          value={stake.lots}
          onChange={({ target }) => onStakeChange({ ...stake, lots: target.value })}
        />
        {!lots && (
          <span role="alert" className="text-warning">
            请填写正整数手数
          </span>
        )}
      </div>
      <div className="max-h-[480px] overflow-auto rounded-md border">
        <table className="w-full min-w-[820px] text-right tabular-nums">
          <thead className="sticky top-0 z-10 bg-card text-[11px] text-muted-foreground">
            <tr>
              {HEADS.map((head) => (
                <th key={head} className="border-b px-2 py-1.5 font-normal first:text-left">
                  {head}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {rows.map((row) => (
              <Row
                key={row.contract.contract_id}
                row={row}
                lots={lots}
                side={stake.side}
                isSelected={row.contract.contract_id === selected}
                onPick={onPick}
              />
            ))}
          </tbody>
        </table>
        {rows.length === 0 && <p className="p-4 text-center text-muted-foreground">此筛选下没有合约。</p>}
      </div>
    </section>
  );
}

interface RowProps {
  row: TimeValueReference;
  lots: number | undefined;
  side: Stake['side'];
  isSelected: boolean;
  onPick: (contractId: string) => void;
}

function Row({ row, lots, side, isSelected, onPick }: RowProps) {
  const { contract, amounts, approximate } = row;
  const about = approximate && amounts ? '约 ' : '';
  const profit = (value: number | undefined) => about + (lots ? cashLabel(value, lots, side) : '核对手数');
  const isCall = contract.cp === 'C';
  return (
    <tr className={cn('border-b last:border-b-0 [&>td]:px-2 [&>td]:py-1', isSelected && 'bg-accent')}>
      <td className="text-left">
        <button
          type="button"
          aria-pressed={isSelected}
          aria-label={`${isCall ? '看涨' : '看跌'} ${contract.strike}，查看参考依据和曲线`}
          onClick={() => onPick(contract.contract_id)}
          className="cursor-pointer rounded-sm px-1 hover:bg-muted focus-visible:outline-1 focus-visible:outline-ring"
        >
          <span className={isCall ? 'text-up' : 'text-down'}>{isCall ? '购' : '沽'}</span>{' '}
          <b>{formatCount(contract.strike)}</b>
        </button>
      </td>
      <td>{amounts ? about + formatInColumn(amounts.price) : '参数待补'}</td>
      <td>{amounts && lots ? about + formatInColumn(amounts.timeValue * lots) : '参数待补'}</td>
      <td>
        {profit(amounts?.decay1h)}
        {amounts && amounts.hours1h < 1 && <Small>仅剩 {amounts.hours1h.toFixed(2)}h</Small>}
      </td>
      <td>
        {profit(amounts?.decay24h)}
        {amounts && amounts.hours24h < 24 && <Small>截至到期 · {amounts.hours24h.toFixed(2)}h</Small>}
      </td>
      <td>
        <span className="rounded-sm border px-1 text-[11px] whitespace-nowrap">{row.label}</span>
        <Small>{formatTime(row.inputs?.asof)}</Small>
        {row.historical && <Small>历史时点情景 · 非当前报价</Small>}
        {contract.market_state === 'closed' && <Small>休市快照</Small>}
      </td>
    </tr>
  );
}
