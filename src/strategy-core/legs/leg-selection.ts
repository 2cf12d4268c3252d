import type { OptionLeg, OrderSide, UnderlyingLeg } from './leg-types';

// Which legs an order consists of after a click on an option chain. The lists given are never changed.

export interface ToggleResult<T> {
  nextLegs: T[];
  added?: T;
  removed?: T;
  /** The leg that the new one displaced: that of the other side, or on the underlying of another month. */
  removedOpposite?: T;
  limitExceeded?: true;
}

type Quote = Pick<
  OptionLeg,
  'price' | 'bid' | 'ask' | 'iv' | 'delta' | 'gamma' | 'vega' | 'theta' | 'contract_code'
> & { fwd?: number };

export interface OptionToggle
  extends Quote,
    Pick<
      OptionLeg,
      'strike' | 'optionType' | 'orderSide' | 'expiration' | 'productAlias' | 'productUnd' | 'symbol'
    > {
  legs: readonly OptionLeg[];
  limit?: number;
  generateId: () => string;
}

export interface UnderlyingToggle extends Omit<UnderlyingLeg, 'id' | 'quantity'> {
  legs: readonly UnderlyingLeg[];
  limit?: number;
  generateId: () => string;
}

export interface StrikeReplacement extends Quote, Pick<OptionLeg, 'optionType' | 'orderSide' | 'symbol'> {
  legs: readonly OptionLeg[];
  fromStrike: number;
  toStrike: number;
  expiration?: string | null;
  productUnd?: string | null;
  generateId: () => string;
}

const isGiven = (value: unknown) => value !== null && value !== undefined;
const isSameText = (a: unknown, b: unknown) => String(a ?? '') === String(b ?? '');

interface OptionCriteria extends Pick<OptionLeg, 'strike' | 'optionType' | 'orderSide'> {
  expiration?: string | null;
  productUnd?: string | null;
}

function matchesOption(leg: OptionLeg, criteria: OptionCriteria): boolean {
  return (
    leg.strike === criteria.strike &&
    leg.optionType === criteria.optionType &&
    leg.orderSide === criteria.orderSide &&
    (!isGiven(criteria.expiration) || isSameText(leg.expiration, criteria.expiration)) &&
    (!isGiven(criteria.productUnd) || leg.productUnd === criteria.productUnd)
  );
}

export function isSelectedOptionLeg(legs: readonly OptionLeg[], criteria: OptionCriteria): boolean {
  return legs.some((leg) => matchesOption(leg, criteria));
}

export function isSelectedUnderlyingLeg(
  legs: readonly UnderlyingLeg[],
  criteria: {
    orderSide: OrderSide;
    productUnd?: string | null;
    expiration?: string | null;
    /** For funds, whose legs carry no month of their own. */
    ignoreExpiration?: boolean;
  },
): boolean {
  const { orderSide, productUnd, expiration, ignoreExpiration } = criteria;
  return legs.some(
    (leg) =>
      leg.orderSide === orderSide &&
      (!isGiven(productUnd) || leg.productUnd === productUnd) &&
      (ignoreExpiration || isSameText(leg.expiration, expiration)),
  );
}

/** Removes the leg whose price was pressed, displaces one that excludes it, or adds a new one within the limit. */
function toggle<T>(
  legs: readonly T[],
  isPressed: (leg: T) => boolean,
  isExcluded: (leg: T) => boolean,
  created: () => T,
  limit: number | undefined,
): ToggleResult<T> {
  const removed = legs.find(isPressed);
  if (removed) return { nextLegs: legs.filter((leg) => leg !== removed), removed };
  const opposite = legs.find(isExcluded);
  const kept = legs.filter((leg) => leg !== opposite);
  if (limit !== undefined && kept.length >= limit) return { nextLegs: [...legs], limitExceeded: true };
  const added = created();
  return { nextLegs: [...kept, added], added, ...(opposite && { removedOpposite: opposite }) };
}

export function toggleLegSelection(request: OptionToggle): ToggleResult<OptionLeg> {
  const { legs, limit, generateId, fwd, ...fields } = request;
  const isSameContract = (leg: OptionLeg) =>
    leg.strike === fields.strike &&
    leg.optionType === fields.optionType &&
    isSameText(leg.expiration, fields.expiration);
  return toggle(
    legs,
    (leg) => isSameContract(leg) && leg.orderSide === fields.orderSide,
    isSameContract,
    () => ({ ...fields, id: generateId(), quantity: 1, forward: fwd }),
    limit || undefined,
  );
}

/** There is one leg on the underlying. It takes the place of that of the other side or of another month. */
export function toggleUnderlyingLegSelection(request: UnderlyingToggle): ToggleResult<UnderlyingLeg> {
  const { legs, limit, generateId, ...fields } = request;
  return toggle(
    legs,
    (leg) => leg.orderSide === fields.orderSide && isSameText(leg.expiration, fields.expiration),
    () => true,
    () => ({ ...fields, id: generateId(), quantity: 1 }),
    limit,
  );
}

/** Moves a leg to another strike in its place. */
export function replaceOptionLegStrike(request: StrikeReplacement): ToggleResult<OptionLeg> {
  const {
    legs,
    fromStrike,
    toStrike,
    optionType,
    orderSide,
    expiration,
    productUnd,
    generateId,
    fwd,
    ...quote
  } = request;
  const criteria = { strike: fromStrike, optionType, orderSide, expiration, productUnd };
  const removed = legs.find((leg) => matchesOption(leg, criteria));
  if (!removed) return { nextLegs: [...legs] };
  const added: OptionLeg = { ...removed, ...quote, id: generateId(), strike: toStrike, forward: fwd };
  return { nextLegs: legs.map((leg) => (leg === removed ? added : leg)), added, removed };
}

/** Hands a result to its page; false when the limit forbade it. */
export function applyToggleResult<T>(request: {
  result: ToggleResult<T>;
  setLegs: (legs: T[]) => void;
  onLegToggle?: (leg: T, action: 'add' | 'remove') => void;
  showLimitToast: () => void;
  setOrderTicketOpen?: (open: boolean) => void;
}): boolean {
  const { result, setLegs, onLegToggle, showLimitToast, setOrderTicketOpen } = request;
  if (result.limitExceeded) {
    showLimitToast();
    return false;
  }
  setLegs(result.nextLegs);
  if (result.removedOpposite) onLegToggle?.(result.removedOpposite, 'remove');
  if (result.removed) onLegToggle?.(result.removed, 'remove');
  if (result.added) onLegToggle?.(result.added, 'add');
  setOrderTicketOpen?.(true);
  return true;
}

/** A click on the bid sells there, a click on the ask buys. */
export function getOrderSideAndPrice(
  columnKey: string,
  quote: { bid?: number; ask?: number } | null | undefined,
): { orderSide: OrderSide; price: number | undefined } | undefined {
  if (columnKey === 'bid') return { orderSide: 'sell', price: quote?.bid };
  if (columnKey === 'ask') return { orderSide: 'buy', price: quote?.ask };
  return undefined;
}

/** The contract that a leg trades under. */
export function resolveLegInstrumentId(leg: { contract_code?: string | null }): string {
  return leg.contract_code?.trim() ?? '';
}
