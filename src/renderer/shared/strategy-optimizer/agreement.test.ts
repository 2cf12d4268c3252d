import { DateTime } from 'luxon';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { SimulatedMarket } from '@/local-market/market/simulated-market';
import { marketDataObject } from '@/local-market/service/options/market-data-object';
import { parseTime } from '@/shared-core/clock';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { ClockContext } from '@/strategy-core/calendar/clock-context';
import { decodeStrategyShareRoute } from '@/strategy-core/codec/share-route';
import { Sentiment } from '@/strategy-core/definitions/categories';
import { formatMaxProfit } from '@/strategy-core/display/strategy-metrics';
import { sentimentToTarget } from '@/strategy-core/optimizer/targets';
import { OutputType } from '@/strategy-core/strategy/output-type';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import { BuilderStrategySession } from '../../pages/strategy-builder/session/BuilderStrategySession';
import { OrderTicketStrategySession } from '../payoff/sessions/OrderTicketStrategySession';
import type { SharedStrategySession } from '../payoff/sessions/SharedStrategySession';
import { createSessionStore } from '../payoff/sessions/session-store';
import { buildStrategyCardViewModel } from './cards/card-view-model';
import { buildOrderLegsFromStrategyResult } from './cards/order-legs';
import { readOptimizerMarket } from './state/optimizer-market';
import { filterResults, type Proposal, runOptimization } from './state/propose-strategies';

/** The market stands still: card, builder and the analysis of a ticket must tell the same. */

const AT = parseTime('2026-03-18 10:35:00')!;
let clock: ClockContext;
beforeAll(() => {
  clock = new ClockContext(DateTime.fromMillis(AT));
});
afterAll(() => clock.dispose());

const market = new SimulatedMarket();

function open(code: string) {
  const product = market.products.find((one) => one.code === code)!;
  const series = market.series(product, AT);
  const activeProfile = {
    productUnd: code,
    productOpt: product.optionCode,
    productAlias: product.name,
    isETF: product.isFund,
    availableExpirations: series.map(({ exp, expDate }) => ({ exp, expDate })),
  } as ProductProfile;
  const activeExpiration = market.mainSeries(product, AT)!.exp;
  const load = (months: readonly string[]) => marketDataObject({ market, at: AT }, product, months)!;
  return { activeProfile, activeExpiration, load };
}

/** Every kind of strategy for every view, by return and by chance. */
function propose({ activeProfile, activeExpiration, load }: ReturnType<typeof open>) {
  const found = readOptimizerMarket(activeProfile, activeExpiration, load([activeExpiration]))!;
  const { last } = found.underlying.quote;
  return Object.values(Sentiment).flatMap((sentiment) => {
    const target = sentimentToTarget(found.underlying, sentiment, found.series);
    const targets = sentiment === Sentiment.Directional ? [last - target, last + target] : [target];
    const records = runOptimization(found, sentiment, target);
    return [0, 100].flatMap((mix) => filterResults(records, mix)).map((proposal) => ({ proposal, targets }));
  });
}

const contractsOf = (strategy: Strategy | undefined) =>
  [...(strategy?.options ?? []), ...(strategy?.equities ?? [])]
    .map(({ instrument, quantity }) => `${instrument.quote.contract_code} ${quantity}`)
    .sort();

function describe({ store, helpers }: SharedStrategySession, targets: readonly number[]) {
  const strategy = helpers.getCurrentStrategy();
  const profits = targets.map(
    (price) => strategy?.getTheoreticalAs(price, 0, OutputType.ProfitLoss) ?? Number.NaN,
  );
  const { maxLoss, chanceOfProfit } = store.getState().computed.metrics ?? {};
  return {
    contracts: contractsOf(strategy),
    maxLoss,
    chanceOfProfit,
    profit: formatMaxProfit(Math.max(...profits)),
  };
}

it.each(['CU', 'M', 'IF', '510050'])('%s', (code) => {
  const place = open(code);
  const { activeProfile, activeExpiration, load } = place;
  const marketDataDto = load([]);
  const readCard = (proposal: Proposal) => {
    const { strategyBuilderUrl, ...card } = buildStrategyCardViewModel(
      proposal,
      activeProfile,
      activeExpiration,
    );
    const { maxLoss, chanceOfProfit, profit } = card;
    const link = Object.fromEntries(new URLSearchParams(strategyBuilderUrl.split('?')[1]));
    return { link, figures: { contracts: contractsOf(proposal.strategy), maxLoss, chanceOfProfit, profit } };
  };
  const proposals = propose(place);
  expect(proposals.length).toBeGreaterThan(20);
  for (const { proposal, targets } of proposals) {
    const { link, figures } = readCard(proposal);
    const builder = new BuilderStrategySession();
    builder.shared.setSurroundings({ activeProfile });
    builder.sync({
      productProfile: activeProfile,
      definitionId: Number(link.definitionId),
      activeExpiration,
      initialStrategyDto: decodeStrategyShareRoute(link)?.strategyDto,
      marketDataDto,
    });
    expect(describe(builder.shared, targets)).toEqual(figures);

    const ticket = new OrderTicketStrategySession(createSessionStore());
    ticket.shared.setSurroundings({ activeProfile });
    const legs = buildOrderLegsFromStrategyResult(proposal.strategy, place);
    ticket.sync({ ...legs, activeProfile, activeExpiration, marketDataDto });
    expect(describe(ticket.shared, targets)).toEqual(figures);
    const ordered = [...legs!.optionLegs, ...legs!.underlyingLegs].map(
      ({ contract_code, orderSide, quantity }) =>
        `${contract_code} ${orderSide === 'buy' ? quantity : -quantity}`,
    );
    expect(ordered.sort()).toEqual(figures.contracts);
  }
});
