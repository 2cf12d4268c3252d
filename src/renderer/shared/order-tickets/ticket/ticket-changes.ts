import { STRATEGY_LABEL_ZH } from '@/strategy-core/definitions/strategy-labels';
import { detectOptionStrategyType } from '@/strategy-core/legs/detect-type';
import { formatStrategyTicketTitle } from '../../trading/state/strategy-ticket-title';
import {
  shouldShowStrategyNetLimitPrice,
  ticketLegsToRecognitionLegs,
  ticketUnderlyingLegsToRecognitionLegs,
} from './strategy-ticket';
import { type OrderTicketDraft, positiveInteger, type TicketLeg } from './ticket-draft';

export const updateOrderTicketField = <Field extends keyof OrderTicketDraft>(
  ticket: OrderTicketDraft,
  field: Field,
  value: OrderTicketDraft[Field],
): OrderTicketDraft => ({ ...ticket, [field]: value });

export const updateOrderTicketQuantity = (ticket: OrderTicketDraft, quantity: number): OrderTicketDraft => ({
  ...ticket,
  quantity: positiveInteger(quantity),
});

export const updateOrderTicketLeg = (
  ticket: OrderTicketDraft,
  legId: string,
  patch: Partial<TicketLeg>,
): OrderTicketDraft => ({
  ...ticket,
  legs: ticket.legs.map((leg) => (leg.id === legId ? { ...leg, ...patch } : leg)),
});

/** The ticket without that leg, under the name of what remains; undefined when nothing does. */
export function removeOrderTicketLeg(ticket: OrderTicketDraft, legId: string): OrderTicketDraft | undefined {
  const legs = ticket.legs.filter(({ id }) => id !== legId);
  const [first] = legs;
  if (!first) return undefined;
  const isStrategy = ticket.mode === 'strategy';
  const strategyTitle =
    isStrategy && ticket.strategyTitle
      ? { ...ticket.strategyTitle, strategyLabel: recogniseLabel(legs) }
      : undefined;
  return {
    ...ticket,
    legs,
    title: strategyTitle ? formatStrategyTicketTitle(legs, strategyTitle) : first.label,
    ...(strategyTitle && { strategyTitle }),
    capabilities: {
      ...ticket.capabilities,
      removeLegs: ticket.capabilities.removeLegs && legs.length > 1,
      showNetLimitPrice: isStrategy
        ? shouldShowStrategyNetLimitPrice(legs)
        : ticket.capabilities.showNetLimitPrice,
    },
  };
}

function recogniseLabel(legs: readonly TicketLeg[]): string {
  const kind = detectOptionStrategyType(
    ticketLegsToRecognitionLegs(legs),
    ticketUnderlyingLegsToRecognitionLegs(legs),
  );
  return STRATEGY_LABEL_ZH[kind ?? 'optionCombo'];
}
