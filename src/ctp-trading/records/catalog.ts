import { fieldsOf, sameFields } from './same-fields';

/** A broker company ("group") or one of its trading lines ("site"). */
export interface CtpSite {
  readonly siteId: string;
  readonly siteName: string;
  readonly brokerId: string;
  readonly nodeType?: 'group' | 'site';
  readonly parentId?: string;
  readonly websiteUrl?: string;
  readonly openAccountUrl?: string;
  readonly isCurrent: boolean;
}

export interface Exchange {
  readonly exchangeId: string;
  readonly exchangeName: string;
}

/** CTP product classes: "1" futures, "2" options, "3" combinations. */
export const PRODUCT_CLASS = { future: '1', option: '2', combination: '3' } as const;

export interface Product {
  readonly productId: string;
  readonly productName: string;
  readonly exchangeId: string;
  readonly productClass: string;
  readonly volumeMultiple: number;
  readonly priceTick: number;
  readonly positionType: string;
}

export interface Instrument {
  readonly instrumentId: string;
  readonly instrumentName: string;
  readonly exchangeId: string;
  readonly productId: string;
  readonly productClass: string;
  /** Empty or "NOTOPTION" for everything that is no option. */
  readonly optionsType: string;
  readonly volumeMultiple: number;
  readonly priceTick: number;
  readonly expireDate: string;
  readonly underlyingInstrumentId: string;
  readonly strikePrice: number;
  readonly isTrading: boolean;
  /** Maximum volume of one limit order, where the gateway reports one. */
  readonly maxLimitOrderVolume?: number;
}

export const instrumentsEqual = sameFields<Instrument>(
  fieldsOf<Instrument>({
    instrumentId: true,
    instrumentName: true,
    exchangeId: true,
    productId: true,
    productClass: true,
    optionsType: true,
    volumeMultiple: true,
    priceTick: true,
    expireDate: true,
    underlyingInstrumentId: true,
    strikePrice: true,
    isTrading: true,
    maxLimitOrderVolume: true,
  }),
);

export interface InstrumentCatalogStatus {
  readonly source: 'none' | 'cache' | 'network';
  readonly loading: boolean;
  readonly stale: boolean;
  /** Milliseconds since the epoch. */
  readonly lastUpdatedAt: number | null;
  readonly error: string;
}

export const DEFAULT_INSTRUMENT_CATALOG_STATUS: InstrumentCatalogStatus = {
  source: 'none',
  loading: false,
  stale: false,
  lastUpdatedAt: null,
  error: '',
};

/** The broker's rules for margin and premium prices. */
export interface BrokerTradingParams {
  readonly brokerId: string;
  readonly investorId: string;
  readonly marginPriceType: string;
  readonly optionRoyaltyPriceType: string;
  readonly algorithm: string;
  readonly availIncludeCloseProfit: string;
  readonly currencyId: string;
  readonly isLast: boolean;
}
