import { toast } from '@/components/toast/toast';
import { formatNumber } from '@/shared-core/format/numbers';
import { resolveOptionSelectionContractCode } from '@/shared-core/instruments/option-selection';
import type { ToggleResult } from '@/strategy-core/legs/leg-selection';
import {
  type OptionLegClick,
  toggleOptionLegOf,
  toggleUnderlyingLegOf,
  type UnderlyingLegClick,
} from '../../../shared/option-chain-parts/legs/picked-legs';
import type { PickedLegs } from '../../../shared/order-tickets/chain-order/picked-legs';
import { refuseLegWhileSending } from '../../../shared/order-tickets/sending/ticket-progress';
import { resolveCtpUnderlyingContractCode } from '../../../shared/trading/positions/linked-products';
import { useCtpMarketDataBus, useCtpTradingSnapshot } from '../../../shared/trading/provider/hooks';
import { chartSettings, type LightChartSymbol } from '../page-contract';
import { moveOptionLeg } from './move-option-leg';
import type { PageOrder } from './use-page-order';
import { useTradeAccess } from './use-trade-access';

/** A click on a bid sells there, one on an ask buys; on a leg that is picked already it takes the leg out. */
export function useOptionChainSelection(
  { profile, expiry }: LightChartSymbol,
  { order, setLegs }: PageOrder,
) {
  const { requestTradeAccess, ensureTradable } = useTradeAccess(profile);
  const readTradingState = useCtpTradingSnapshot();
  const bus = useCtpMarketDataBus();
  const chain = { profile, expiration: expiry, mostOptionLegs: Number.POSITIVE_INFINITY };

  function take<Leg>(
    result: ToggleResult<Leg> | undefined,
    withLegs: (legs: readonly Leg[]) => Partial<PickedLegs>,
  ) {
    if (!result || refuseLegWhileSending(order.ticketId)) return false;
    const { optionLegs, underlyingLegs } = order;
    const next = { optionLegs, underlyingLegs, ...withLegs(result.nextLegs) };
    // A leg can always be taken out, whatever the session or the catalogue lacks.
    if (result.added && !(requestTradeAccess() && ensureTradable(next))) return false;
    setLegs(next);
    chartSettings.getState().setShowExpectedMoveLines(true);
    return true;
  }

  /** The click with the contract that it means for sure; tells the user when there is none. */
  function confirm(
    click: OptionLegClick,
    refusal = '当前品种、月份、行权价或源合约号不一致',
  ): OptionLegClick | undefined {
    const { quote, ...option } = click;
    const contractCode = resolveOptionSelectionContractCode({
      ...option,
      profile,
      expiration: expiry,
      contractCode: quote.contract_code,
    });
    if (contractCode) return { ...click, quote: { ...quote, contract_code: contractCode } };
    toast.error('合约身份无法确认', {
      description: `${refusal}，请刷新报价后重试。`,
    });
    return undefined;
  }

  return {
    picked: order,
    toggleOptionLeg(click: OptionLegClick) {
      const confirmed = confirm(click);
      if (!confirmed) return;
      const future = resolveCtpUnderlyingContractCode(profile, expiry, readTradingState().instruments);
      take(toggleOptionLegOf(order, confirmed, chain, bus.getLatest(future)?.lastPrice), (optionLegs) => ({
        optionLegs,
      }));
    },
    toggleUnderlyingLeg(click: UnderlyingLegClick) {
      take(toggleUnderlyingLegOf(order, click, chain), (underlyingLegs) => ({ underlyingLegs }));
    },
    /** Moves a picked leg to another strike, at its price there and with the lots that the ticket has for it. */
    onDragReplace(fromStrike: number, { strike: toStrike, ...target }: OptionLegClick) {
      const click = confirm({ ...target, strike: toStrike }, '目标行权价与当前品种、月份或源合约号不一致');
      const result = click && moveOptionLeg(order.optionLegs, fromStrike, click, chain);
      if (!result?.added || !take(result, (optionLegs) => ({ optionLegs }))) return;
      const [from, to] = [fromStrike, toStrike].map((strike) => formatNumber(strike, 4));
      toast.success('合约已替换', { description: `已将行权价 ${from} 替换为 ${to}` });
    },
  };
}
