import type { ShareLeg } from '../session/share-snapshot';

/** The contracts of the strategy. */
export function ShareLegsTable({ legs }: { legs: readonly ShareLeg[] }) {
  if (legs.length === 0) return null;
  const hasOptions = legs.some(({ remaining }) => remaining);
  return (
    <table aria-label="合约明细" className="w-full table-fixed text-center text-xs">
      <thead className="text-2xs text-muted-foreground [&_th]:pb-1 [&_th]:font-normal">
        <tr>
          <th className="text-left" style={{ width: hasOptions ? '40%' : '50%' }}>
            合约
          </th>
          {hasOptions && <th>剩余时间</th>}
          <th>方向</th>
          <th>数量</th>
        </tr>
      </thead>
      <tbody>
        {legs.map(({ symbol, quantity, remaining }, index) => {
          const isBought = quantity > 0;
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: two legs may stand on one contract
            <tr key={index} className="border-t border-line [&_td]:py-1">
              <td className="truncate text-left font-mono" title={symbol}>
                {symbol}
              </td>
              {hasOptions && <td>{remaining || '—'}</td>}
              <td className={isBought ? 'text-up' : 'text-down'}>{isBought ? '买' : '卖'}</td>
              <td className="font-mono">
                {isBought ? '+' : '−'}
                {Math.abs(quantity)}
              </td>
            </tr>
          );
        })}
      </tbody>
    </table>
  );
}
