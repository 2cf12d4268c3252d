import { BuilderStrategySession } from '@/renderer/pages/strategy-builder/session/BuilderStrategySession';
import { StrategyDefinition } from '@/strategy-core/definitions/catalog';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { MarketDataBuilder } from '@/strategy-core/instruments/market-data-builder';
import { type Figure, measure } from '../measure';
import { createMarketData, MONTHS, STRIKES } from './market-data';

export function benchMarketContext(): Figure[] {
  const data = createMarketData();
  const { context } = new MarketDataBuilder(data);
  const size = `${MONTHS} months × ${STRIKES} strikes`;
  return [
    { name: `Build the context of ${size}`, value: measure(() => new MarketDataBuilder(data)), unit: 'ms' },
    {
      name: `Refresh the context of ${size}`,
      value: measure(() => new MarketDataBuilder(data, context)),
      unit: 'ms',
    },
  ];
}

/** What the builder does while a leg is dragged, and with new quotes: all that its page shows is worked out anew. */
export function benchStrategySession(): Figure[] {
  const data = createMarketData();
  const months = Object.values(data.context.i.c ?? {}).flat();
  const availableExpirations = months.map(({ exp }) => ({
    exp: `20${String(exp).slice(0, 4)}`,
    expDate: `20${exp}`,
  }));
  const productProfile = { productUnd: 'CU', productOpt: 'CU', productAlias: '沪铜', availableExpirations };
  return [StrategyDefinition.ironCondor, StrategyDefinition.doubleDiagonal].flatMap((definition) => {
    const session = new BuilderStrategySession();
    session.shared.setSurroundings({ activeProfile: productProfile, tableWidth: 1600, tableHeight: 600 });
    const activeExpiration = availableExpirations[0]!.exp;
    const sync = (marketDataDto: MarketDataDto) =>
      session.sync({ productProfile, definitionId: definition.id, activeExpiration, marketDataDto });
    sync(data);
    const [item] = session.shared.helpers.getCurrentStrategy()?.options ?? [];
    if (!item) throw new Error(session.shared.store.getState().runtime.error);
    const { strike } = item;
    const drag = () => {
      const desiredStrike = item.strike === strike ? strike - 1 : strike;
      session.shared.actions.runMutation({ type: 'update-option-strike', item, desiredStrike });
    };
    return [
      { name: `Drag a leg of a ${definition.slug}`, value: measure(drag), unit: 'ms' },
      { name: `Refresh a ${definition.slug}`, value: measure(() => sync({ ...data })), unit: 'ms' },
    ];
  });
}
