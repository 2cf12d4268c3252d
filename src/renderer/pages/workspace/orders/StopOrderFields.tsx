import { NumberInput, ORDER_QUANTITY_QUICK_VALUES } from '@/components/number-input/NumberInput';
import { getTickPrecision } from '@/shared-core/format/prices';
import { ToggleGroup, ToggleGroupItem } from '@/ui/ToggleGroup';
import { ReadonlyValue, TicketField, TicketSelect } from '../../../shared/order-tickets/panel/TicketField';
import { PRICE_MODE_OPTIONS } from '../../../shared/order-tickets/prices/price-modes';
import { isCombination } from '../../../shared/order-tickets/prices/quoted-price';
import type { StopOrderForm } from '../../../shared/order-tickets/stop-orders/stop-order-form';
import type { StopOrderRequest } from '../../../shared/order-tickets/stop-orders/stop-order-request';
import { closeOnlyOptions } from '../../../shared/order-tickets/ticket/close-only';
import {
  getOffsetOptions,
  getOpenCloseOptions,
  HEDGE_FLAG_OPTIONS,
  OFFSET_OPTIONS,
  type OrderOption,
  TIME_IN_FORCE_OPTIONS,
} from '../../../shared/order-tickets/ticket/order-options';
import { LastPriceAndTrigger } from './LastPriceAndTrigger';

interface Props {
  request: StopOrderRequest;
  form: StopOrderForm;
  /** Undefined for an order that takes no margin. */
  marginText: string | undefined;
  onChange: (patch: Partial<StopOrderForm>) => void;
}

const PRICE_KINDS = [
  { value: 'follow', label: '跟随市场' },
  { value: 'limit', label: '指定价格' },
] as const;

export function StopOrderFields({ request, form, marginText, onChange: change }: Props) {
  const priceField = (label: string, field: 'triggerPrice' | 'limitPrice') => (
    <TicketField label={label}>
      <NumberInput
        aria-label={label}
        className="h-7"
        value={form[field]}
        min={0}
        step={request.tick}
        fractionDigits={getTickPrecision(request.tick)}
        onChange={(price) => change({ [field]: price })}
      />
    </TicketField>
  );
  return (
    <>
      <LastPriceAndTrigger request={request} triggerPrice={form.triggerPrice} />
      {priceField(request.side === 'BUY_STP' ? '触发价 ≥' : '触发价 ≤', 'triggerPrice')}
      <TicketField label="触发后价格">
        <ToggleGroup
          type="single"
          aria-label="触发后价格"
          className="flex"
          value={form.priceKind}
          onValueChange={(kind) => kind && change({ priceKind: kind as StopOrderForm['priceKind'] })}
        >
          {PRICE_KINDS.map(({ value, label }) => (
            <ToggleGroupItem key={value} value={value}>
              {label}
            </ToggleGroupItem>
          ))}
        </ToggleGroup>
      </TicketField>
      {form.priceKind === 'limit' ? (
        priceField('委托价格', 'limitPrice')
      ) : (
        <TicketField label="跟随方式">
          <TicketSelect
            label="跟随方式"
            value={form.followMode}
            options={PRICE_MODE_OPTIONS}
            disabled={false}
            onChange={(followMode) => change({ followMode })}
          />
        </TicketField>
      )}
      <TicketField label="委托手数">
        <NumberInput
          aria-label="委托手数"
          className="h-7"
          value={form.volume}
          min={1}
          fractionDigits={0}
          quickValues={ORDER_QUANTITY_QUICK_VALUES}
          onChange={(volume) => change({ volume })}
        />
      </TicketField>
      <TicketField label="开平">
        <TicketSelect
          label="开平"
          value={form.offset}
          options={offsetOptionsOf(request)}
          disabled={false}
          onChange={(offset) => change({ offset })}
        />
      </TicketField>
      <TicketField label="投保">
        <TicketSelect
          label="投保"
          value={form.hedgeFlag}
          options={HEDGE_FLAG_OPTIONS}
          disabled={false}
          onChange={(hedgeFlag) => change({ hedgeFlag })}
        />
      </TicketField>
      <TicketField label="触发后有效期">
        <TicketSelect
          label="触发后有效期"
          value={form.timeInForce}
          options={TIME_IN_FORCE_OPTIONS}
          disabled={request.lockTimeInForce ?? false}
          onChange={(timeInForce) => change({ timeInForce })}
        />
      </TicketField>
      {marginText !== undefined && (
        <TicketField label="预估保证金">
          <ReadonlyValue>{marginText}</ReadonlyValue>
        </TicketField>
      )}
    </>
  );
}

type OffsetOption = OrderOption<StopOrderForm['offset']>;

/** A stop that is changed keeps its own offset among the choices, whatever its exchange offers today. */
function offsetOptionsOf({ exchangeId, productClass, closeOnlyOffsets, offset }: StopOrderRequest) {
  const fitting: readonly OffsetOption[] = closeOnlyOffsets
    ? closeOnlyOptions(exchangeId)
    : isCombination(productClass)
      ? getOffsetOptions(exchangeId)
      : getOpenCloseOptions(exchangeId);
  const own = OFFSET_OPTIONS.find(({ value }) => value === offset);
  return own && !fitting.some(({ value }) => value === offset) ? [...fitting, own] : fitting;
}
