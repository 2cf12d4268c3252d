import type { PlaceOrderInput } from './place-order';

export interface MarginPreviewLeg {
  readonly legId: string;
  readonly input: Pick<
    PlaceOrderInput,
    'instrumentId' | 'exchangeId' | 'direction' | 'offset' | 'hedgeFlag' | 'price' | 'volume'
  >;
  readonly underlyingPrice?: number;
  /** How the prices were chosen. */
  readonly priceSource?: string;
  readonly priceDebug?: string;
}

export interface MarginPreviewLegResult {
  readonly legId: string;
  readonly instrumentId: string;
  readonly available: boolean;
  readonly perUnitMargin: number;
  readonly totalMargin: number;
  readonly exchangeMarginAvailable: boolean;
  readonly exchangePerUnitMargin: number;
  readonly exchangeTotalMargin: number;
  readonly optionRoyalty: number;
  readonly source: string;
  readonly note: string;
}

/** The margin that a set of orders would take, as the gateway estimates it. */
export interface OrderMarginPreview {
  readonly available: boolean;
  readonly totalMargin: number;
  readonly exchangeMarginAvailable: boolean;
  readonly exchangeTotalMargin: number;
  readonly partial: boolean;
  readonly note: string;
  readonly legs: readonly MarginPreviewLegResult[];
}
