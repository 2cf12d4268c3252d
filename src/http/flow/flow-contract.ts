/** Which options are traded, and how. */
export const FLOW_PATHS = {
  ranking: 'flow-data',
  scanner: 'scanner-data/:type',
  alerts: 'flow-alert',
  filters: 'flow/filters',
  filter: 'flow/filters/:id',
  columnSettings: 'flow/column-settings',
} as const;

export interface RankingCondition {
  field: string;
  /** A text, or the bounds of a range; an empty bound is open. */
  value: string | readonly (string | number)[];
}

/** Body of `ranking` and `scanner`. All conditions must hold. */
export interface RankingBody {
  conditions: readonly RankingCondition[];
  keywords?: string | null;
  /** From 1. */
  page?: number;
  pageSize?: number;
  sortConfig?: readonly { id: string; desc: boolean }[];
}

export interface RankingReply<Row = OptionRankingRow> {
  data: Row[];
  totalCount: number;
}

/** One option on its trading day. Shares and changes in percent, values in yuan. */
export interface OptionRankingRow {
  contract_code: string;
  /** M:202509:C:3000 */
  instrument: string;
  product_und: string;
  product_alias: string;
  sector: string;
  exchange: string;
  exp: string;
  full_name: string;
  strikePrice: number;
  optType: 'C' | 'P';
  last_trade_price: number;
  ctnPct: number;
  /** Days left, with fractions. */
  dte: number;
  underlying_price: number;
  /** Negative in the money. */
  otmPct: number;
  volume: number;
  volume_value: number;
  oi: number;
  prevOi: number;
  oiChange: number;
  oiChangePct: number;
  oiChangeVal: number;
  bid_percentage: number;
  ask_percentage: number;
  mid_percentage: number;
  trade_at_bid: number;
  trade_at_ask: number;
  trade_at_mid: number;
}

export type FlowRule = 'r001_single_trade' | 'r002_1m_pct_move' | 'r003_repeated_aggressive_burst';

interface FlowTrade {
  /** YYYYMMDD */
  exp_date: string;
  contract_code: string;
  rule_id: FlowRule;
  fill_type: 'ascending_fill' | 'descending_fill';
  /** In percent. */
  pct_change: number;
  side: 'ask' | 'bid' | 'mid';
  window_volume: number;
  /** Yuan. */
  window_premium: number;
  price: number;
  /** "1.23%" */
  ctn: string;
  open_interest: number;
}

/** Answer to `alerts`: a list of these, the newest first. */
export interface FlowAlertRecord extends FlowTrade {
  /** MM-DD HH:mm:ss */
  time: string;
  /** OPT_DCE_M:202509:C:3000 */
  instrument: string;
}

/** The same as it arrives live. */
export interface FlowLiveRecord extends FlowTrade {
  exch_time: string;
  instr: string;
}

/** Bounds as they were typed; an empty text is no bound. A choice or a text stands in `min`. */
export interface FlowRangeValue {
  min: string;
  max: string;
}

export interface FlowFilterContent {
  /** Whole days from and to. */
  dteRange: [number, number];
  filterValues: Readonly<Record<string, FlowRangeValue>>;
  selectedSector: string;
}

export interface SavedFlowFilter extends FlowFilterContent {
  id: number;
  name: string;
  createdAt: string;
  updatedAt: string;
}

export interface FlowColumnSetting {
  key: string;
  visible: boolean;
  order: number;
}
