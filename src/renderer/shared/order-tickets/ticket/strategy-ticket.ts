import { formatNumber } from '@/shared-core/format/numbers';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { STRATEGY_LABEL_ZH } from '@/strategy-core/definitions/strategy-labels';
import { resolveExpirationLabel } from '@/strategy-core/display/strategy-names';
import { detectOptionStrategyType } from '@/strategy-core/legs/detect-type';
import { resolveLegInstrumentId } from '@/strategy-core/legs/leg-selection';
import type { OptionLeg, UnderlyingLeg } from '@/strategy-core/legs/leg-types';
import { isUsablePrice } from '../../trading/quotes/usable-price';
import { formatStrategyTicketTitle } from '../../trading/state/strategy-ticket-title';
import {
  type OrderTicketDraft,
  positiveInteger,
  priceColumnOf,
  STRATEGY_TICKET_CAPABILITIES,
  type TicketLeg,
} from './ticket-draft';

export const STRATEGY_TICKET_SUBTITLE = '各腿分别报单，可能只有部分成交';

export type TicketInstrumentMetadata = Pick<
  TicketLeg,
  'exchangeId' | 'underlyingInstrumentId' | 'volumeMultiple'
>;

export interface StrategyTicketRequest {
  optionLegs?: readonly OptionLeg[];
  underlyingLegs?: readonly UnderlyingLeg[];
  profile: Pick<ProductProfile, 'productAlias' | 'availableExpirations'>;
  quantity: number;
  timeInForce: string;
  id?: string;
  resolvePriceStep?: (instrumentId: string) => number | undefined;
  resolveInstrumentMetadata?: (instrumentId: string) => TicketInstrumentMetadata;
  /** Goes before the underlying that the metadata name. */
  underlyingInstrumentId?: string;
}

/** An order of several legs picked on an option chain; undefined when none is picked. */
export function createOptionStrategyOrderTicketDraft({
  optionLegs = [],
  underlyingLegs = [],
  profile,
  quantity,
  timeInForce,
  id = 'option-strategy',
  resolvePriceStep,
  resolveInstrumentMetadata,
  underlyingInstrumentId,
}: StrategyTicketRequest): OrderTicketDraft | undefined {
  const commonOf = (leg: OptionLeg | UnderlyingLeg) => {
    const instrumentId = resolveLegInstrumentId(leg);
    return {
      sourceLegId: leg.id,
      side: leg.orderSide,
      instrumentId,
      label: instrumentId,
      expirationLabel: resolveExpirationLabel(leg.expiration, profile.availableExpirations),
      price: isUsablePrice(leg.price) ? leg.price : 0,
      priceStep: resolvePriceStep?.(instrumentId),
      ratioQuantity: positiveInteger(leg.quantity),
      ...resolveInstrumentMetadata?.(instrumentId),
      ...(underlyingInstrumentId && { underlyingInstrumentId }),
      priceColumnKey: priceColumnOf(leg.orderSide),
    };
  };
  const legs: TicketLeg[] = [
    ...underlyingLegs.map(
      (leg): TicketLeg => ({
        ...commonOf(leg),
        id: `underlying:${leg.id}`,
        kind: 'underlying',
        description: '标的',
      }),
    ),
    ...optionLegs.map(
      (leg): TicketLeg => ({
        ...commonOf(leg),
        id: `option:${leg.id}`,
        kind: 'option',
        description: `${leg.optionType} ${formatNumber(leg.strike, 4)}`,
        optionType: leg.optionType,
        strike: leg.strike,
        theoreticalGreeks: { delta: leg.delta, gamma: leg.gamma, vega: leg.vega, theta: leg.theta },
        forward: leg.forward,
      }),
    ),
  ];
  if (legs.length === 0) return undefined;

  const kind = detectOptionStrategyType(optionLegs, underlyingLegs) ?? 'optionCombo';
  const strategyTitle = { productAlias: profile.productAlias, strategyLabel: STRATEGY_LABEL_ZH[kind] };
  return {
    id,
    mode: 'strategy',
    title: formatStrategyTicketTitle(legs, strategyTitle),
    subtitle: STRATEGY_TICKET_SUBTITLE,
    strategyTitle,
    quantity: positiveInteger(quantity),
    quantityPolicy: 'editable',
    offset: 'OPEN',
    hedgeFlag: 'SPECULATION',
    timeInForce,
    priceType: 'LIMIT',
    legs,
    capabilities: {
      ...STRATEGY_TICKET_CAPABILITIES,
      removeLegs: legs.length > 1,
      showNetLimitPrice: shouldShowStrategyNetLimitPrice(legs),
    },
  };
}

/** Premiums add up to a price; with a future among them they don't. */
export const shouldShowStrategyNetLimitPrice = (legs: readonly TicketLeg[]): boolean =>
  legs.length > 0 && legs.every(({ kind }) => kind === 'option');

/** The option legs in the form in which strategies are recognised. */
export const ticketLegsToRecognitionLegs = (legs: readonly TicketLeg[]) =>
  legs.flatMap(({ kind, expirationLabel: expiration, optionType, side, ratioQuantity, strike = 0 }) =>
    kind === 'option' && optionType && expiration && Number.isFinite(strike)
      ? [{ expiration, optionType, orderSide: side, quantity: ratioQuantity, strike }]
      : [],
  );

export const ticketUnderlyingLegsToRecognitionLegs = (legs: readonly TicketLeg[]) =>
  legs
    .filter(({ kind }) => kind === 'underlying')
    .map(({ side, ratioQuantity }) => ({ orderSide: side, quantity: ratioQuantity }));
