import type { VolatilityIndicatorsReply } from '../volatility/volatility-contract';

/** Wire names of the live sources: a topic segment, the envelope's `s` and the key in `streamProfiles`. */
export const DATA_SOURCES = {
  /** /instr/FUT_DCE_M:202509: `DataviewRecord` */
  DATAVIEW: 'dataview',
  /** /sym/OPT_DCE_M/exp/202509: `FitterRecord` */
  FITTERPORT: 'fitterport',
  /** /prodUnd/M/expiry_month/2509: `OptionGreeksRecord` */
  OPTIONGREEKS: 'optiongreeks',
  /** `FlowLiveRecord`, one or several */
  OPTIONFLOW: 'optionflow',
  /** `CtamapRow` with what changes, all products that trade */
  CTAMAP: 'ctamap',
} as const;
export type DataSource = (typeof DATA_SOURCES)[keyof typeof DATA_SOURCES];

export const STREAM_TOPIC_PREFIX = 'zent/stream';
/** Where the broker answers WebSocket connections. */
export const BROKER_PATH = '/mqtt';

/** A future or fund, about once a second. */
export interface DataviewRecord {
  instr: string;
  value: number;
  pre_close: number;
  /** 0 while nobody buys or sells. */
  bid: number;
  ask: number;
  open: number;
  high: number;
  low: number;
  close: number;
  /** Of the trading day so far. */
  volume: number;
  oi: number;
  /** Unix seconds. */
  tm: number;
}

/** A month's volatilities, every few seconds. */
export interface FitterRecord extends VolatilityIndicatorsReply {
  sym: string;
  exp: string;
  tm: number;
}

/** All options of a month, every few seconds. */
export interface OptionGreeksRecord {
  prodUnd: string;
  expiry_month: string;
  /** YYYY-MM-DD HH:mm:ss */
  last_update: string;
  /** By "C:3000". */
  optiongreeks: Readonly<Record<string, Readonly<Record<string, number | string>>>>;
}
