import { NumberInput, ORDER_QUANTITY_QUICK_VALUES } from '@/components/number-input/NumberInput';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { isCombination } from '../prices/quoted-price';
import { closeOnlyOptions } from '../ticket/close-only';
import {
  formatPriceType,
  getOffsetOptions,
  getOpenCloseOptions,
  HEDGE_FLAG_OPTIONS,
  isAutoOffset,
  labelOf,
  OFFSET_OPTIONS,
  type OpenCloseMode,
  type OrderOption,
  TIME_IN_FORCE_OPTIONS,
} from '../ticket/order-options';
import { updateOrderTicketField, updateOrderTicketQuantity } from '../ticket/ticket-changes';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import { ReadonlyValue, TicketField, TicketSelect } from './TicketField';

interface Props {
  ticket: OrderTicketDraft;
  disabled: boolean;
  onChange: (next: OrderTicketDraft) => void;
}

/** Quantity and terms of a ticket, as far as it lets them be seen and changed. */
export function TicketOptions({ ticket, disabled, onChange }: Props) {
  const { capabilities, quantity, hedgeFlag = '', timeInForce = '', maxQuantity, quantityPolicy } = ticket;
  const quantityLabel = ticket.mode === 'strategy' ? '策略笔数' : '委托手数';
  return (
    <>
      <TicketField label={quantityLabel}>
        {capabilities.editQuantity && quantityPolicy === 'editable' ? (
          <NumberInput
            aria-label={quantityLabel}
            className="h-7"
            value={quantity}
            min={1}
            step={1}
            quickValues={ORDER_QUANTITY_QUICK_VALUES}
            disabled={disabled}
            onChange={(next) => onChange(updateOrderTicketQuantity(ticket, next))}
            {...(maxQuantity !== undefined && { max: maxQuantity })}
          />
        ) : (
          <ReadonlyValue>{quantity}</ReadonlyValue>
        )}
      </TicketField>
      {ticket.mode === 'single' && <OffsetField ticket={ticket} disabled={disabled} onChange={onChange} />}
      {capabilities.editHedgeFlag && (
        <TicketField label="投保">
          <TicketSelect
            label="投保"
            value={hedgeFlag}
            options={HEDGE_FLAG_OPTIONS}
            disabled={disabled}
            onChange={(next) => onChange(updateOrderTicketField(ticket, 'hedgeFlag', next))}
          />
        </TicketField>
      )}
      {capabilities.editTimeInForce && (
        <TicketField label="有效期">
          <TicketSelect
            label="有效期"
            value={timeInForce}
            options={TIME_IN_FORCE_OPTIONS}
            disabled={disabled}
            onChange={(next) => onChange(updateOrderTicketField(ticket, 'timeInForce', next))}
          />
        </TicketField>
      )}
      {/* A take-profit ends with the day, unlike the stop-loss beside it. */}
      {ticket.closeOnlyOffsets && !capabilities.editTimeInForce && (
        <TicketField label="有效期">
          <ReadonlyValue>{labelOf(TIME_IN_FORCE_OPTIONS, timeInForce)}</ReadonlyValue>
        </TicketField>
      )}
      {capabilities.showPriceType && (
        <TicketField label="价格类型">
          <ReadonlyValue>{formatPriceType(ticket.priceType)}</ReadonlyValue>
        </TicketField>
      )}
      {capabilities.showAccount && (
        <TicketField label="交易账户">
          <ReadonlyValue>{ticket.accountName || '--'}</ReadonlyValue>
        </TicketField>
      )}
    </>
  );
}

/** Opening, closing, or the gateway's choice between them. */
function OffsetField({ ticket, disabled, onChange }: Props) {
  const [leg] = ticket.legs;
  const options = offsetOptionsOf(ticket);
  const chosen = ticket.openCloseMode ?? ticket.offset ?? 'OPEN';
  // Where all lots are closed alike, closing is the only choice.
  const value = ticket.closeOnlyOffsets && options.length === 1 ? 'CLOSE' : chosen;
  if (!ticket.capabilities.editOffset || ticket.submissionContext?.operation || !leg) {
    return (
      <TicketField label="开平">
        {/* An order of another terminal may have an offset that this one doesn't offer there. */}
        <ReadonlyValue>{labelOf([...options, ...OFFSET_OPTIONS], value)}</ReadonlyValue>
      </TicketField>
    );
  }
  const change = (next: Offset | OpenCloseMode) =>
    onChange(
      isAutoOffset(next)
        ? { ...ticket, offset: 'OPEN', openCloseMode: next }
        : { ...ticket, offset: next, openCloseMode: undefined },
    );
  return (
    <TicketField label="开平">
      <TicketSelect label="开平" value={value} options={options} disabled={disabled} onChange={change} />
    </TicketField>
  );
}

function offsetOptionsOf({
  legs: [leg],
  closeOnlyOffsets,
}: OrderTicketDraft): readonly OrderOption<Offset | OpenCloseMode>[] {
  const { exchangeId, productClass } = leg ?? {};
  if (closeOnlyOffsets) return closeOnlyOptions(exchangeId);
  return isCombination(productClass) ? getOffsetOptions(exchangeId) : getOpenCloseOptions(exchangeId);
}
