export type OrderSide = 'buy' | 'sell';

/** An option leg of an order under construction. */
export interface OptionLeg {
  id: string;
  symbol: string;
  strike: number;
  optionType: 'C' | 'P';
  expiration: string;
  orderSide: OrderSide;
  quantity: number;
  price?: number;
  bid?: number;
  ask?: number;
  iv?: number;
  delta?: number;
  gamma?: number;
  vega?: number;
  theta?: number;
  /** Forward price of the underlying. */
  forward?: number;
  productAlias?: string;
  productUnd?: string;
  /** The exchange's contract code. */
  contract_code?: string;
}

export interface UnderlyingLeg {
  id: string;
  symbol: string;
  orderSide: OrderSide;
  quantity: number;
  price?: number;
  bid?: number;
  ask?: number;
  productAlias?: string;
  productUnd?: string;
  expiration?: string | null;
  contract_code?: string;
}

/** Positive for a bought leg. */
export function getSignedQuantity({
  orderSide,
  quantity,
}: Pick<OptionLeg, 'orderSide' | 'quantity'>): number {
  return orderSide === 'buy' ? quantity : -quantity;
}
