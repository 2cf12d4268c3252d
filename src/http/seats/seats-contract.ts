/** Which brokers' clients hold the futures, and the options. */
export const SEAT_PATHS = {
  optionProducts: 'option-position/products',
  /** `?product=&code=&direction=C&day=YYYY-MM-DD` */
  optionDetails: 'option-position/details',
  futureProducts: 'future-position/products',
  /** `?product=&code=&day=YYYY-MM-DD` */
  futureDetails: 'future-position/details',
} as const;

export interface PositionRankProductList {
  products: {
    product: string;
    product_alias: string;
    exchange_name: string;
    /** The contracts or months that are ranked, the main one first. */
    codes: string[];
  }[];
  /** YYYY-MM-DD */
  last_trading_day: string;
}

/** Parallel lists, the largest last. */
export interface PositionRankSeries {
  brokers: string[];
  current: number[];
  /** None where it is not known. */
  change: (number | null)[];
  increase: (number | null)[];
  decrease: (number | null)[];
  style: { title: string; seriesName: string };
}

export interface PositionRankDetails {
  futureName: string;
  tradingDay: string;
  net_long_rank_chart: PositionRankSeries | null;
  net_short_rank_chart: PositionRankSeries | null;
  long_rank_chart: PositionRankSeries | null;
  short_rank_chart: PositionRankSeries | null;
}

export interface PositionDetailsReply {
  data: PositionRankDetails;
}
