import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { buildOptionChainModelFromSnapshot } from '@/renderer/shared/option-chain-parts/model/build-model';
import { LiveOptionChain } from '@/renderer/shared/option-chain-parts/model/live-option-chain';
import type { LiveMarketDto } from '@/shared-core/quotes/market-dto';

const STRIKES = Array.from({ length: 90 }, (_, index) => 2000 + index * 50);

const quote = (cc: string, index: number) => ({
  cc,
  a: 101 + index,
  b: 100 + index,
  l: 100 + index,
  c: 0.0123,
  p: 98,
  iv: 21.35,
  iv_bid: 21.1,
  iv_ask: 21.6,
  o: 1000 + 97 * index,
  v: 3000 - 31 * index,
  de: 0.42,
  f: 4200,
});

const snapshot = {
  context: {
    i: {
      i: [{ s: 'M2609', cc: 'm2609', l: 4210, a: 4211, b: 4210, p: 4200 }],
      c: {
        M2609: {
          exp: '202609',
          s: Object.fromEntries(
            STRIKES.map((strike, index) => [
              strike,
              { c: quote(`m2609-C-${strike}`, index), p: quote(`m2609-P-${strike}`, index) },
            ]),
          ),
        },
      },
    },
  },
} as unknown as LiveMarketDto;

export const model = buildOptionChainModelFromSnapshot({
  activeExpiration: '202609',
  expirationOptions: [],
  snapshot,
});
export const chain = new LiveOptionChain();
chain.rebuild(model, 0, new Map());

let round = 0;

/** Moves both sides of that many options, one after the other through the whole month; with trades or without. */
export function move(count: number, areTraded = true): void {
  const ticks = Array.from({ length: count }, (): [string, MarketTick] => {
    const instrumentId = model.optionContractCodes[round++ % model.optionContractCodes.length] as string;
    const price = 100 + ((round * 7) % 400) / 2;
    const tick = {
      instrumentId,
      askPrice1: price + 1,
      bidPrice1: price,
      lastPrice: price,
      volume: round,
      preOpenInterest: 2000,
      openInterest: areTraded ? 2000 + (round % 900) : 2000,
    };
    return [instrumentId, tick as MarketTick];
  });
  chain.takeTicks(new Map(ticks));
}
