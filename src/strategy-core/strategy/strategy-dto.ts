/** A leg as records carry it; what is absent has the default. */
export interface StrategyItemRecord {
  symbol: string;
  /** What the exchange calls it, for when the market no longer has it. */
  name?: string;
  quantity: number;
  /** Absent or not finite: the market's price. */
  basis?: number | null;
  /** A finite price marks the leg as closed. */
  close?: number | null;
  /** true by default */
  enabled?: boolean;
  revision?: number;
}

export interface StrategyRecord {
  /** Symbol of the underlying. */
  symbol: string;
  items: readonly StrategyItemRecord[];
  isCashSecured?: boolean;
}

/** A leg in the form that travels in links. */
export class StrategyItemDto implements StrategyItemRecord {
  symbol: string;
  basis?: number;
  quantity: number;
  close?: number;
  enabled = true;
  revision = 0;

  constructor(source: StrategyItemDto);
  constructor(symbol: string, basis: number | undefined, quantity: number);
  constructor(source: string | StrategyItemDto, basis?: number, quantity?: number) {
    if (typeof source === 'string') {
      if (quantity === undefined) throw new Error('Quantity required');
      this.symbol = source;
      this.basis = basis;
      this.quantity = quantity;
      return;
    }
    this.symbol = source.symbol;
    this.basis = source.basis;
    this.quantity = source.quantity;
    this.close = source.close;
    this.enabled = source.enabled;
    this.revision = source.revision;
  }
}

export class StrategyDto implements StrategyRecord {
  symbol: string;
  items: StrategyItemDto[];
  /** Whether a lone short put is backed by cash. */
  isCashSecured = false;

  constructor(source: StrategyDto);
  constructor(symbol: string, items: StrategyItemDto[]);
  constructor(source: string | StrategyDto, items?: StrategyItemDto[]) {
    if (typeof source === 'string') {
      if (!items) throw new Error('Items required');
      this.symbol = source;
      this.items = items;
      return;
    }
    this.symbol = source.symbol;
    this.items = source.items.map((item) => new StrategyItemDto(item));
    this.isCashSecured = source.isCashSecured;
  }
}
