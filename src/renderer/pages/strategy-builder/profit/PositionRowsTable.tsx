import { countDecimals } from '@/components/number-input/number-text';
import { OverflowTooltip } from '@/components/values/OverflowTooltip';
import { formatNumber, roundNumber } from '@/shared-core/format/numbers';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import type { SimulatedPositionRow } from '@/strategy-core/simulation/position-rows';
import { cn } from '@/ui/cn';
import { formatSignedNumber, MISSING } from './profit-metrics';

interface Props {
  rows: readonly SimulatedPositionRow[];
  /** Stands out. */
  activeRowKey?: string;
}

/** What each contract has made. */
export function PositionRowsTable({ rows, activeRowKey }: Props) {
  const known = rows.flatMap(({ profit }) => profit ?? []);
  // All prices with as many decimals as any of them has.
  const decimals = Math.max(
    ...rows
      .flatMap((row) => [row.basis, row.latestPrice ?? 0])
      .map((price) => countDecimals(roundNumber(price, 4))),
    0,
  );
  const total = known.reduce((sum, profit) => sum + profit, 0);
  return (
    <table className="w-full text-right text-xs tabular-nums">
      <thead className="text-2xs text-muted-foreground [&_th]:h-6 [&_th]:px-1.5 [&_th]:font-normal">
        <tr>
          <th className="text-left">合约</th>
          <th>数量</th>
          <th>期初价</th>
          <th>期末价</th>
          <th>盈亏</th>
        </tr>
      </thead>
      <tbody className="[&_td]:px-1.5 [&_td]:py-1">
        {rows.map((row) => (
          <PositionRow key={row.key} row={row} decimals={decimals} isActive={row.key === activeRowKey} />
        ))}
      </tbody>
      <tfoot className="font-semibold [&_td]:px-1.5 [&_td]:py-1.5">
        <tr className="border-t">
          <td colSpan={4} className="text-left">
            总计
            {known.length < rows.length && (
              <span className="font-normal text-muted-foreground">（不含没有行情的合约）</span>
            )}
          </td>
          <td style={{ color: getColorByNumberSign(total) }}>
            {known.length > 0 ? formatSignedNumber(total) : MISSING}
          </td>
        </tr>
      </tfoot>
    </table>
  );
}

interface RowProps {
  row: SimulatedPositionRow;
  decimals: number;
  isActive: boolean;
}

function PositionRow({ row, decimals, isActive }: RowProps) {
  const { symbol, quantity, basis, latestPrice, profit } = row;
  const { head, tail } = splitSymbol(symbol);
  return (
    <tr className={cn('border-t border-line', isActive && 'bg-accent')}>
      <td className="max-w-0 min-w-20 text-left" style={{ width: '34%' }}>
        <OverflowTooltip content={symbol}>
          {head}
          {tail && <span className="block">{tail}</span>}
        </OverflowTooltip>
      </td>
      <td style={{ color: getColorByNumberSign(quantity) }}>
        {/* What the service doesn't know is not among what was held. */}
        {quantity === 0 ? MISSING : `${quantity > 0 ? '+' : ''}${quantity}`}
      </td>
      <td>{profit === null ? MISSING : formatNumber(basis, 4, decimals)}</td>
      <td>{latestPrice === null ? MISSING : formatNumber(latestPrice, 4, decimals)}</td>
      <td style={{ color: getColorByNumberSign(profit ?? 0) }}>
        {profit === null ? MISSING : formatSignedNumber(profit)}
      </td>
    </tr>
  );
}

/** 豆粕 2607购3300: the product, then the contract. */
function splitSymbol(symbol: string): { head: string; tail: string } {
  const [head = '', ...tail] = symbol.trim().split(/\s+/);
  return { head, tail: tail.join(' ') };
}
