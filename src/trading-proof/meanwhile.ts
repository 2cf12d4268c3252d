import { volumeOf } from '@/local-market/gateway/exchange/holdings';
import type { Broker } from './broker';
import type { Terminal } from './terminal';

/**
 * What must hold at every moment, not only in the end: nobody may see more lots than there can ever have been, or he
 * closes what he does not have. Yields what to call after each step.
 */
export function watchMeanwhile(broker: Broker, { windows }: Terminal): () => string[] {
  const keyOf = (contractId: string, side: string, hedgeFlag: string) => `${contractId} ${side} ${hedgeFlag}`;
  const inTheBeginning = new Map(
    broker
      .readBook()
      .account.holdings.map((holding) => [
        keyOf(holding.contractId, holding.side, holding.hedgeFlag),
        volumeOf(holding),
      ]),
  );
  const seen = new Set<string>();
  return () => {
    const most = new Map(inTheBeginning);
    for (const trade of broker.readBook().account.trades) {
      if (trade.offset !== 'OPEN') continue;
      const key = keyOf(trade.contractId, trade.side === 'BUY' ? 'LONG' : 'SHORT', trade.hedgeFlag);
      most.set(key, (most.get(key) ?? 0) + trade.volume);
    }
    for (const { state } of windows) {
      for (const { instrumentId, posDirection, hedgeFlag, position } of Object.values(state.positions)) {
        const key = keyOf(instrumentId, posDirection, hedgeFlag);
        const limit = most.get(key) ?? 0;
        if (!instrumentId.includes('&') && position > limit)
          seen.add(`Showed ${position} lots of ${key}, of which there were never more than ${limit}`);
      }
    }
    return [...seen];
  };
}
