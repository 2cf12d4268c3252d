import type { TradeRecord } from '@/http/trades/trades-contract';
import { parseCompositeCode } from '@/shared-core/instruments/composite-code';
import { formatYYYYMM } from '@/shared-core/instruments/expiry';
import { parseInstrument } from '@/shared-core/instruments/instruments';
import { findProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import { decodeStrategyShareRoute, resolveExpirationByExpiryDate } from '@/strategy-core/codec/share-route';
import { findStrategyDefinition, StrategyDefinition } from '@/strategy-core/definitions/catalog';
import {
  extractStrategyMetadata,
  type OrderItem,
  type SavedStrategy,
} from '@/strategy-core/records/order-items';
import { resolveInstrumentTitle } from '@/strategy-core/simulation/instrument-cards';
import type { StrategyRecord } from '@/strategy-core/strategy/strategy-dto';
import { getCodeValidationResult, type ValidationResult } from '../../../ground/records/code-format';
import type { BuilderRoute } from './builder-route';

export const DEFAULT_DEFINITION_ID = StrategyDefinition.longCall.id;

export interface Notice {
  title: string;
  description: string;
}

const MISSING_TRADE_ERROR: Notice = { title: '交易不存在', description: '未找到该交易，可能已被删除' };
const BROKEN_STRATEGY_ERROR: Notice = {
  title: '策略加载失败',
  description: '策略数据异常，请返回后重试',
};

/** A saved trade whose strategy has been read. */
type OpenedTrade = TradeRecord & { strategy: SavedStrategy };

/** Where the builder begins. */
export interface BuilderStart {
  /** The template. */
  definitionId: number;
  /** Restored in place of the template. */
  strategy?: StrategyRecord;
  /** The saved trade that is shown. */
  trade?: OpenedTrade;
  /** What the product selection changes to; no month leaves that to the product. */
  selection?: { product: string; expiration?: string };
  /** The month that was asked for is not among those of its product. */
  unlistedMonth?: { product: string; validationResult: ValidationResult };
  /** The page can't show what was asked for. */
  error?: Notice;
  /** It shows something else instead. */
  warning?: Notice;
}

/** The template of that id, or the first one: links and saved trades may name one that isn't offered. */
const knownDefinitionId = (id: unknown): number =>
  findStrategyDefinition(Number(id))?.id ?? DEFAULT_DEFINITION_ID;

export function takeUpRoute(
  route: BuilderRoute,
  profiles: readonly ProductProfile[],
  trade: TradeRecord | undefined,
): BuilderStart {
  const definitionId = knownDefinitionId(route.definitionId);
  if (route.code) return openTrade(trade, profiles);
  if (route.strategy) return { definitionId, ...openLink(route, profiles) };
  const { productCode = '', expiration } = parseCompositeCode(route.symbol);
  const activeProfile = findProductProfile(profiles, productCode);
  const month = { code: route.symbol, productCode, expiration: formatYYYYMM(expiration), activeProfile };
  const validationResult = getCodeValidationResult({ ...month, format: 'STANDARD' });
  if (validationResult.type === 'INVALID_EXPIRATION') {
    return { definitionId, unlistedMonth: { product: productCode, validationResult } };
  }
  return { definitionId, selection: productCode ? { product: productCode, expiration } : undefined };
}

function openTrade(record: TradeRecord | undefined, profiles: readonly ProductProfile[]): BuilderStart {
  if (!record) return { definitionId: DEFAULT_DEFINITION_ID, error: MISSING_TRADE_ERROR };
  const definitionId = knownDefinitionId(record.definitionId);
  try {
    const saved = readStrategy(record.strategy);
    const { productUnderlying, expiration } = extractStrategyMetadata(saved);
    const selection =
      productUnderlying && expiration ? { product: productUnderlying, expiration } : undefined;
    const strategy = { ...saved, items: saved.items.map((item) => nameLeg(item, profiles)) };
    return { definitionId, strategy, trade: { ...record, strategy: saved }, selection };
  } catch (error) {
    console.error('加载数据失败:', error);
    return { definitionId, error: BROKEN_STRATEGY_ERROR };
  }
}

/** As the trade's profits name it: the market may not have the contract any more. */
function nameLeg(item: OrderItem, profiles: readonly ProductProfile[]): OrderItem {
  const instrument = parseInstrument(item);
  return instrument ? { ...item, name: resolveInstrumentTitle(instrument, profiles) } : item;
}

function readStrategy(saved: unknown): SavedStrategy {
  const strategy = typeof saved === 'string' ? JSON.parse(saved) : saved;
  if (!Array.isArray(strategy?.items)) throw new TypeError('The strategy has no legs');
  return strategy;
}

function openLink(
  route: BuilderRoute,
  profiles: readonly ProductProfile[],
): Pick<BuilderStart, 'strategy' | 'selection' | 'warning'> {
  const decoded = decodeStrategyShareRoute(route);
  if (!decoded) {
    const description = route.symbol ? '缺少品种或到期月' : '无法解析 strategy 参数';
    return { warning: { title: '策略链接参数不完整', description } };
  }
  const profile = findProductProfile(profiles, decoded.productCode);
  const month = resolveExpirationByExpiryDate(profile?.availableExpirations, decoded.expiryDate);
  return {
    strategy: decoded.strategyDto,
    selection: { product: decoded.productCode, expiration: month ?? decoded.expiration },
  };
}
