import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { GatewayData } from '@/gateway-protocol/message';
import type { Account } from '../account/account';
import type { AccountValue, ValuedHolding, ValuedSpread } from '../account/valuation';
import type { Counter } from '../counter';
import { frozenVolume } from '../desk/closing';
import { money } from '../exchange/funds';
import { type Lot, type LotChoice, splitsClosing, volumeOf } from '../exchange/holdings';

export function accountRow(account: Account, value: AccountValue): GatewayData {
  const { ledger } = account;
  const { claims, funds } = value;
  return {
    investor_name: account.investorName,
    account_id: account.userId,
    pre_balance: money(ledger.preBalance),
    balance: money(funds.balance),
    available: money(funds.available),
    curr_margin: money(claims.margin),
    exchange_margin: money(value.exchangeMargin),
    position_profit: money(claims.positionProfit),
    close_profit: money(ledger.closeProfit),
    commission: money(ledger.commission),
    frozen_cash: money(claims.frozenPremium),
    frozen_margin: money(claims.frozenMargin),
    frozen_commission: money(claims.frozenCommission),
    cash_in: money(ledger.premium),
    withdraw_quota: money(funds.withdrawable),
    reserve_balance: 0,
    is_last: true,
  };
}

/** The exchanges that close today's lots apart from earlier ones report them apart, too. */
export function positionRows(
  { holding, contract, volume, last, margin }: ValuedHolding,
  counter: Counter,
  loginGeneration: number,
): GatewayData[] {
  const { side, hedgeFlag, lots, revision } = holding;
  const choices: readonly LotChoice[] = splitsClosing(contract.exchange) ? ['today', 'earlier'] : ['all'];
  const findContract = (id: string) => counter.contracts.find(id, counter.now());
  const closedSince = counter.account.trades
    .filter(
      (trade) =>
        trade.tradingDay === counter.account.tradingDay &&
        trade.contractId === contract.id &&
        trade.hedgeFlag === hedgeFlag &&
        trade.offset !== 'OPEN' &&
        (trade.side === 'SELL') === (side === 'LONG'),
    )
    .reduce((sum, trade) => sum + trade.closeYesterdayVolume, 0);
  return choices.flatMap((choice) => {
    const chosen = choice === 'all' ? lots : lots.filter(({ isToday }) => isToday === (choice === 'today'));
    const held = volumeOf({ lots: chosen });
    if (held === 0) return [];
    const cost = (price: (lot: Lot) => number) =>
      money(chosen.reduce((sum, lot) => sum + price(lot) * lot.volume, 0) * contract.multiplier);
    const frozen = frozenVolume(counter.account, holding, choice, findContract);
    const positionCost = cost((lot) => lot.basis);
    const worth = last * held * contract.multiplier;
    return {
      instrument_id: contract.id,
      exchange_id: contract.exchange,
      pos_direction: side,
      hedge_flag: hedgeFlag,
      position: held,
      today_position: volumeOf({ lots: chosen }, 'today'),
      // Counters go on telling what was held in the morning.
      yd_position: choice === 'today' ? 0 : volumeOf({ lots: chosen }, 'earlier') + closedSince,
      ...frozenFields(side, frozen),
      use_margin: money((margin * held) / volume),
      position_profit: money(side === 'LONG' ? worth - positionCost : positionCost - worth),
      position_cost: positionCost,
      open_cost: cost((lot) => lot.openPrice),
      open_volume: held,
      position_revision: revision,
      login_generation: loginGeneration,
    };
  });
}

/** A long position is closed by selling. */
const frozenFields = (side: Direction, frozen: number) => ({
  long_frozen: side === 'SHORT' ? frozen : 0,
  short_frozen: side === 'LONG' ? frozen : 0,
});

/** One for each opening: a position in a spread is told of lot by lot, as far as the lots differ. */
export function combinationRows(position: ValuedSpread, sessionGeneration: number): GatewayData[] {
  const { spread, side, hedgeFlag, volume, todayVolume, margin, openPrice, basis } = position;
  return [todayVolume, volume - todayVolume]
    .filter((opened) => opened > 0)
    .map((opened) => ({
      comb_instrument_id: spread.id,
      exchange_id: spread.exchange,
      direction: side,
      hedge_flag: hedgeFlag,
      position: opened,
      use_margin: money((margin * opened) / volume),
      open_price: openPrice,
      position_price: basis,
      leg_volume_multiple: spread.multiplier,
      session_generation: sessionGeneration,
    }));
}

/** What counters say of a position in a spread besides: some all of it, some no costs, some nothing at all. */
export function spreadPositionRows(
  position: ValuedSpread,
  last: number,
  loginGeneration: number,
): GatewayData[] {
  const { spread, side, hedgeFlag, volume, todayVolume, margin, openPrice, basis } = position;
  if (spread.exchange === 'GFEX') return [];
  const size = spread.exchange === 'DCE' ? volume * spread.multiplier : 0;
  return [
    {
      instrument_id: spread.id,
      exchange_id: spread.exchange,
      pos_direction: side,
      hedge_flag: hedgeFlag,
      position: volume,
      today_position: todayVolume,
      yd_position: volume - todayVolume,
      ...frozenFields(side, 0),
      use_margin: money(margin),
      position_profit: money((side === 'LONG' ? last - basis : basis - last) * size),
      position_cost: money(basis * size),
      open_cost: money(openPrice * size),
      open_volume: volume,
      login_generation: loginGeneration,
    },
  ];
}

export function accountDetailRow({ ledger }: Account, { claims, funds }: AccountValue): GatewayData {
  return {
    currency_id: 'CNY',
    pre_balance: money(ledger.preBalance),
    withdraw: money(ledger.withdraw),
    deposit: money(ledger.deposit),
    close_profit: money(ledger.closeProfit),
    position_profit: money(claims.positionProfit),
    cash_in: money(ledger.premium),
    commission: money(ledger.commission),
    curr_margin: money(claims.margin),
    frozen_margin: money(claims.frozenMargin),
    frozen_commission: money(claims.frozenCommission),
    frozen_cash: money(claims.frozenPremium),
    withdraw_quota: money(funds.withdrawable),
    balance: money(funds.balance),
    available: money(funds.available),
    // Nothing is pledged, lent or held back.
    ...Object.fromEntries(NO_AMOUNTS.map((field) => [field, 0])),
    error_id: 0,
    error_msg: '',
  };
}

const NO_AMOUNTS = [
  'pre_credit',
  'pre_mortgage',
  'mortgage',
  'pre_fund_mortgage_in',
  'pre_fund_mortgage_out',
  'fund_mortgage_in',
  'fund_mortgage_out',
  'delivery_margin',
  'credit',
  'fund_mortgage_available',
  'reserve',
  'mortgageable_fund',
];
