import './ladder-book.css';
import { getTickPrecision } from '@/shared-core/format/prices';
import { cn } from '@/ui/cn';
import { ladderDepthLevels, readTopOfBook } from '../../shared/order-tickets/prices/quoted-price';
import { formatLadderPrice } from '../../shared/order-tickets/ticket/ticket-prices';
import { useCombinationDisplayQuote } from '../../shared/trading/instruments/use-combination-display-quote';
import { LiveQuote } from '../../shared/trading/quotes/LiveQuote';
import { HeldLots } from './HeldLots';
import { LadderCanvas } from './LadderCanvas';
import type { LadderClick } from './ladder-view';
import type { LadderContract } from './use-ladder-contract';

interface Props {
  contract: LadderContract;
  /** The first half of a click. */
  onPress: () => void;
  onClickAction: (click: LadderClick) => void;
}

/** The book in figures, and below it the ladder. */
export function LadderMarketPanel({ contract, onPress, onClickAction }: Props) {
  const { instrumentId, tick, legs, productClass } = contract;
  const market = useCombinationDisplayQuote(instrumentId, legs, productClass, instrumentId !== '');
  if (!market) {
    return (
      <p className="flex min-h-0 flex-1 items-center justify-center text-xs text-muted-foreground">
        {instrumentId ? '等待行情...' : '请选择合约'}
      </p>
    );
  }
  const { last } = readTopOfBook(market, productClass);
  const decimals = Math.max(2, getTickPrecision(tick) ?? 2);
  const depth = (side: 'bid' | 'ask', name: string) => {
    const levels = ladderDepthLevels(market, side, productClass);
    if (levels.length === 0) return <li>{name}一 - / -</li>;
    return levels.map(({ label, price, volume }) => (
      // Lots that have no room go to a second line, which is out of sight: none is cut.
      <li
        key={label}
        className={cn('flex h-lh flex-wrap overflow-hidden whitespace-pre', side === 'bid' && 'justify-end')}
      >
        <span>{`${name}${label} ${price.toFixed(decimals)}`}</span>
        <span className="@max-[15rem]:hidden">{` / ${volume}`}</span>
      </li>
    ));
  };
  return (
    <LiveQuote instrumentId={instrumentId} className="ladder-panel flex min-h-0 flex-1 flex-col">
      <span className="ladder-book grid shrink-0 grid-cols-[1fr_auto_1fr] gap-x-2 border-b px-2 py-1.5 @max-[15rem]:grid-cols-2 text-2xs whitespace-nowrap tabular-nums">
        <ul className="min-w-0 overflow-hidden text-right text-up">{depth('bid', '买')}</ul>
        <span className="ladder-book-last flex flex-col items-center @max-[15rem]:order-first @max-[15rem]:col-span-2">
          <span className="text-muted-foreground">最新</span>
          <span className="text-sm font-semibold text-last">
            {last === undefined ? '-' : formatLadderPrice(last, tick)}
          </span>
          <HeldLots instrumentId={instrumentId} />
        </span>
        <ul className="min-w-0 overflow-hidden text-down">{depth('ask', '卖')}</ul>
      </span>
      <span className="min-h-0 flex-1" onPointerDown={onPress}>
        <LadderCanvas key={instrumentId} enabled {...contract} onClickAction={onClickAction} />
      </span>
    </LiveQuote>
  );
}
