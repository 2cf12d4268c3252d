import { StrategyDefinition } from '../definitions/strategy-definition';
import { StrategyDto, StrategyItemDto } from '../strategy/strategy-dto';
import { PositionSide } from '../strategy/strategy-item';

/**
 * The text of a strategy in links: legs joined by ",", each "-" for one sold, the symbol, "x" and the signed
 * quantity, "@" and the opening price, "@" and the closing price.
 */

/** What the text tells of a leg. */
export interface EncodableItem {
  symbol: string;
  quantity: number;
  enabled: boolean;
  isCustomPrice: boolean;
  isClosed: boolean;
  basis: number;
  close?: number;
}

interface EncodableStrategy {
  equities: readonly EncodableItem[];
  options: readonly EncodableItem[];
}

interface EncodeOptions {
  /** Leaves every price out. */
  noBasis?: boolean;
}

/** Enabled legs only, those on the underlying first. */
function encode(strategy: EncodableStrategy, options: EncodeOptions = {}): string {
  return [...strategy.equities, ...strategy.options]
    .filter((item) => item.enabled)
    .map((item) => encodeItem(item, options))
    .join(',');
}

function encodeItem(item: EncodableItem, { noBasis = false }: EncodeOptions): string {
  const { quantity, basis, close } = item;
  // A bare "x" begins the quantity.
  const symbol = encodeURIComponent(item.symbol).replaceAll('x', '%78');
  const size = Math.abs(quantity) === 1 ? '' : `x${quantity}`;
  const hasBasis = !noBasis && (item.isCustomPrice || item.isClosed) && Number.isFinite(basis);
  const prices = hasBasis ? [basis, close].filter((price) => Number.isFinite(price)) : [];
  return `${quantity === -1 ? '-' : ''}${symbol}${size}${prices.map((price) => `@${price}`).join('')}`;
}

/** An empty piece ends the list. A leg that cannot be read makes the whole text unreadable. */
function decode(underlyingSymbol: string, text: string, definition?: StrategyDefinition | null): StrategyDto {
  const pieces = text.split(',');
  const end = pieces.indexOf('');
  const legs = end < 0 ? pieces : pieces.slice(0, end);
  const strategy = new StrategyDto(underlyingSymbol, legs.map(decodeItem));
  strategy.isCashSecured = definition === StrategyDefinition.cashSecuredPut;
  return strategy;
}

function decodeItem(piece: string): StrategyItemDto {
  const side = piece.startsWith('-') ? PositionSide.Short : PositionSide.Long;
  const [leg = '', basis, close] = (side === PositionSide.Short ? piece.slice(1) : piece).split('@');
  const at = leg.indexOf('x');
  const quantity = at < 0 ? 1 : Number.parseInt(leg.slice(at + 1), 10);
  // Two signs would turn a sold leg into a bought one.
  if (!Number.isFinite(quantity) || (side === PositionSide.Short && quantity < 0)) {
    throw new Error(`Invalid quantity in strategy text: ${piece}`);
  }

  const price = basis === undefined ? undefined : Number.parseFloat(basis);
  const item = new StrategyItemDto(decodeSymbol(at < 0 ? leg : leg.slice(0, at)), price, quantity * side);
  if (close !== undefined) item.close = Number.parseFloat(close);
  return item;
}

function decodeSymbol(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    throw new Error(`Invalid symbol in strategy text: ${text}`);
  }
}

export const StrategyDataParser = { create: encode, encode, decode } as const;
