import { feeOf } from '../contracts/charges';
import type { Contract, Outright, Spread } from '../contracts/contract';
import type { ContractList } from '../contracts/contract-list';
import type { Quote } from '../contracts/quote';
import type { Quotes } from '../contracts/quotes';
import { positionSideOf } from '../exchange/book-fill';
import { type Claims, type Funds, fundsOf, inCents } from '../exchange/funds';
import { type Holding, volumeOf } from '../exchange/holdings';
import { type Leg, legsOf } from '../exchange/legs';
import { marginOfLot, totalMargin } from '../exchange/margin';
import { isWorking, type OrderTerms, remainingOf } from '../exchange/order';
import { findSpreadPositions, type SpreadPosition } from '../exchange/spread-positions';
import type { Account } from './account';
import { profitAt } from './settle-day';

/** What the broker asks for on top of the exchange's margin. */
const BROKER_MARGIN = 1.15;

export interface ValuedHolding {
  readonly holding: Holding;
  readonly contract: Outright;
  readonly volume: number;
  readonly last: number;
  /** The broker's, as if the position stood alone. */
  readonly margin: number;
  readonly profit: number;
}

export interface ValuedSpread extends SpreadPosition {
  readonly margin: number;
}

export interface AccountValue {
  readonly holdings: readonly ValuedHolding[];
  readonly spreads: readonly ValuedSpread[];
  readonly claims: Claims;
  readonly exchangeMargin: number;
  readonly funds: Funds;
}

/** What an order would take from the account until it trades. */
export interface OrderClaims {
  readonly margin: number;
  readonly commission: number;
  readonly premium: number;
}

/** An exchange that has not begun the broker's trading day has settled the one in which it still stands. */
const lastSettlementOf = (
  { tradingDay, last, previousClose }: Pick<Quote, 'tradingDay' | 'last' | 'previousClose'>,
  today: string,
) => (tradingDay < today ? last : previousClose);

/** Puts prices on positions and orders. */
export class Valuation {
  readonly #contracts: ContractList;
  readonly #quotes: Quotes;

  constructor(contracts: ContractList, quotes: Quotes) {
    this.#contracts = contracts;
    this.#quotes = quotes;
  }

  of(account: Account, at: number): AccountValue {
    const holdings = account.holdings.map((holding) => this.#valueHolding(holding, account.tradingDay, at));
    const spreads = this.#findSpreads(holdings, at);
    const saved = spreads.reduce((sum, spread) => sum + spread.saved, 0);
    const exchangeMargin =
      totalMargin(
        holdings.map(({ holding: { side }, ...rest }) => ({ ...rest, side })),
        saved,
      ) / BROKER_MARGIN;
    const orders = account.orders.filter(isWorking).map((order) => {
      const contract = this.#contracts.find(order.contractId, at);
      return contract ? this.ofOrder({ ...order, volume: remainingOf(order) }, contract, at) : undefined;
    });
    const frozen = (claim: keyof OrderClaims) =>
      orders.reduce((sum, order) => sum + (order?.[claim] ?? 0), 0);
    const claims: Claims = {
      positionProfit: holdings.reduce(
        (sum, { contract, profit }) => sum + (contract.kind === 'option' ? 0 : profit),
        0,
      ),
      margin: exchangeMargin * BROKER_MARGIN,
      frozenMargin: frozen('margin'),
      frozenCommission: frozen('commission'),
      frozenPremium: frozen('premium'),
    };
    const funds = fundsOf(inCents(account.ledger), inCents(claims));
    return { holdings, spreads, claims, exchangeMargin, funds };
  }

  ofOrder(terms: OrderTerms, contract: Contract, at: number): OrderClaims {
    const legs = legsOf(contract, terms);
    const claims = legs.map((leg) => this.#claimOfLeg(leg, terms, contract, at));
    return {
      // A spread needs the margin of its dearer month.
      margin: Math.max(...claims.map(({ margin }) => margin)),
      commission: claims.reduce((sum, { commission }) => sum + commission, 0),
      premium: claims.reduce((sum, { premium }) => sum + premium, 0),
    };
  }

  /** The broker's margin of one lot that is opened at a price. */
  marginOfLot(leg: Pick<Leg, 'contract' | 'side'>, price: number, at: number, underlyingPrice?: number) {
    const exchange = marginOfLot(
      leg.contract,
      positionSideOf(leg.side, 'OPEN'),
      price,
      underlyingPrice ?? this.#underlyingPriceOf(leg.contract, at, this.#contracts.tradingDayAt(at)),
    );
    return { exchange, broker: exchange * BROKER_MARGIN };
  }

  #claimOfLeg(leg: Leg, terms: OrderTerms, contract: Contract, at: number): OrderClaims {
    const isAtOwnPrice = contract.kind !== 'spread' && terms.priceType === 'LIMIT';
    const price = isAtOwnPrice ? terms.price : this.#quotes.of(leg.contract, at).last;
    const commission = feeOf(leg.contract, price, leg.offset === 'CLOSETODAY') * terms.volume;
    if (leg.offset !== 'OPEN') return { margin: 0, commission, premium: 0 };
    const isBoughtOption = leg.contract.kind === 'option' && leg.side === 'BUY';
    return {
      margin: this.marginOfLot(leg, price, at).broker * terms.volume,
      commission,
      premium: isBoughtOption ? price * leg.contract.multiplier * terms.volume : 0,
    };
  }

  #valueHolding(holding: Holding, tradingDay: string, at: number): ValuedHolding {
    const contract = this.#contracts.getOutright(holding.contractId, at, tradingDay);
    // The clock may stand before the contract was listed: then it is worth what it was last worth.
    const quote = this.#contracts.isListed(contract, at) ? this.#quotes.of(contract, at) : undefined;
    const last = quote?.last ?? holding.lots[0]!.basis;
    const underlyingPrice = this.#underlyingPriceOf(contract, at, tradingDay);
    const marginAt = (price: number) => marginOfLot(contract, holding.side, price, underlyingPrice);
    const margin =
      contract.kind === 'option'
        ? marginAt(Math.max(last, quote ? lastSettlementOf(quote, tradingDay) : 0)) * volumeOf(holding)
        : holding.lots.reduce((sum, lot) => sum + marginAt(lot.basis) * lot.volume, 0);
    return {
      holding,
      contract,
      volume: volumeOf(holding),
      last,
      margin: margin * BROKER_MARGIN,
      profit: profitAt(holding, contract, last),
    };
  }

  #underlyingPriceOf(contract: Outright, at: number, tradingDay: string): number {
    return contract.kind === 'option'
      ? lastSettlementOf(this.#quotes.underlyingOf(contract, at), tradingDay)
      : 0;
  }

  /** With what the exchange lets off for holding both months. */
  #findSpreads(holdings: readonly ValuedHolding[], at: number): (ValuedSpread & { saved: number })[] {
    const futures = holdings.filter(({ contract }) => contract.kind === 'future');
    const products = new Set(futures.map(({ contract }) => contract.product));
    const spreads = [...products].flatMap((product) =>
      [...this.#contracts.ofProduct(product, at).values()].filter(
        (contract): contract is Spread => contract.kind === 'spread',
      ),
    );
    const positions = findSpreadPositions(
      futures.map(({ holding }) => holding),
      spreads,
    );
    return positions.map((position) => {
      const { spread, side, hedgeFlag, volume } = position;
      const ofMonth = (id: string, isNear: boolean) => {
        const valued = futures.find(
          ({ holding }) =>
            holding.contractId === id &&
            holding.hedgeFlag === hedgeFlag &&
            (holding.side === side) === isNear,
        );
        return valued ? (valued.margin / valued.volume) * volume : 0;
      };
      const margins = [ofMonth(spread.near.id, true), ofMonth(spread.far.id, false)];
      return { ...position, margin: Math.max(...margins), saved: Math.min(...margins) };
    });
  }
}
