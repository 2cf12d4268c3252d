import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import type { MarginPreviewLeg, OrderMarginPreview } from '@/ctp-trading/requests/margin-preview';
import type { ClientContext } from './client-context';
import { PendingReplies } from './pending-replies';

export const ORDER_MARGIN_PREVIEW_TIMEOUT_MS = 15_000;

/** The gateway's estimates of what orders would take from the account. */
export class MarginPreviews {
  readonly #context: ClientContext;
  readonly #waits = new PendingReplies<OrderMarginPreview>();

  constructor(context: ClientContext) {
    this.#context = context;
    context.listen('orderMarginPreviewAck', ({ reqId, success, errorMsg, preview }) => {
      this.#waits.settle(reqId, () =>
        success ? preview : createUnavailableOrderMarginPreview([], errorMsg || '保证金预估失败'),
      );
    });
  }

  async queryOrderMarginPreview(inputs: readonly MarginPreviewLeg[]): Promise<OrderMarginPreview> {
    const legs = inputs.filter(({ input }) => input.instrumentId.trim());
    if (legs.length === 0) return createUnavailableOrderMarginPreview([], 'empty legs');
    const reqId = this.#context.gateway.send('query.order_margin_preview', { legs: legs.map(buildLeg) });
    return this.#waits.wait(reqId, undefined, ORDER_MARGIN_PREVIEW_TIMEOUT_MS, () =>
      createUnavailableOrderMarginPreview(legs, '保证金预估超时'),
    );
  }

  clear(note: string): void {
    this.#waits.settleAll(() => createUnavailableOrderMarginPreview([], note));
  }
}

function buildLeg({ legId, input, underlyingPrice, priceSource, priceDebug }: MarginPreviewLeg) {
  return {
    leg_id: legId,
    instrument_id: input.instrumentId,
    exchange_id: input.exchangeId,
    direction: input.direction,
    offset_flag: input.offset,
    hedge_flag: input.hedgeFlag || DEFAULT_HEDGE_FLAG,
    price: input.price,
    volume: input.volume,
    ...(Number.isFinite(underlyingPrice) && { underlying_price: underlyingPrice }),
    ...(priceSource && { price_source: priceSource }),
    ...(priceDebug && { price_debug: priceDebug }),
  };
}

export function createUnavailableOrderMarginPreview(
  inputs: readonly MarginPreviewLeg[],
  note: string,
): OrderMarginPreview {
  const nothing = {
    available: false,
    totalMargin: 0,
    exchangeMarginAvailable: false,
    exchangeTotalMargin: 0,
    note,
  };
  return {
    ...nothing,
    partial: false,
    legs: inputs.map(({ legId, input }) => ({
      ...nothing,
      legId,
      instrumentId: input.instrumentId,
      perUnitMargin: 0,
      exchangePerUnitMargin: 0,
      optionRoyalty: 0,
      source: 'unavailable',
    })),
  };
}
