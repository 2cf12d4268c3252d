import { DEFAULT_HEDGE_FLAG, type Position, type PositionCombine } from '@/ctp-trading/records/position';
import { type Direction, normalizeDirection } from '@/ctp-trading/vocabulary/directions';
import type { GatewayData } from '@/gateway-protocol/message';
import { cleanString } from '@/gateway-protocol/parse';
import {
  present,
  readAmount,
  readNumber,
  readNumberIfGiven,
  readOptionalNumber,
  readText,
} from '@/gateway-protocol/read-values';

/**
 * Null for a frame without an instrument, as an empty answer has one. Fails on an unknown direction, and on a row that
 * leaves out how much is held though it tells of lots or margin: it would read as closed.
 */
export function mapPosition(data: GatewayData): Position | null {
  if (!cleanString(data.instrument_id)) return null;
  const isHeld = readNumber(data.today_position) > 0 || readNumber(data.use_margin) > 0;
  if (isHeld && readNumberIfGiven(data.position) === undefined) throw new Error('Position without its lots');
  return {
    instrumentId: readText(data.instrument_id),
    exchangeId: readText(data.exchange_id),
    posDirection: normalizeDirection(data.pos_direction),
    hedgeFlag: readText(data.hedge_flag) || DEFAULT_HEDGE_FLAG,
    position: readNumber(data.position),
    todayPosition: readNumber(data.today_position),
    ydPosition: readNumber(data.yd_position),
    longFrozen: readNumber(data.long_frozen),
    shortFrozen: readNumber(data.short_frozen),
    useMargin: readAmount(data.use_margin),
    positionProfit: readAmount(data.position_profit),
    positionCost: readAmount(data.position_cost),
    openCost: readAmount(data.open_cost),
    openVolume: readNumber(data.open_volume),
    ...present({
      positionRevision: readNumberIfGiven(data.position_revision),
      loginGeneration: readNumberIfGiven(data.login_generation),
    }),
  };
}

/** Combinations name their direction by a word; the codes of single positions are not among them. */
const COMBINE_DIRECTIONS: ReadonlyMap<string, Direction> = new Map([
  ['BUY', 'LONG'],
  ['LONG', 'LONG'],
  ['SELL', 'SHORT'],
  ['SHORT', 'SHORT'],
]);

export function mapPositionCombine(data: GatewayData): PositionCombine | null {
  const combInstrumentId = readText(data.comb_instrument_id);
  const direction = COMBINE_DIRECTIONS.get(readText(data.direction).toUpperCase());
  if (!combInstrumentId || !direction) return null;
  return {
    combInstrumentId,
    exchangeId: readText(data.exchange_id),
    direction,
    hedgeFlag: readText(data.hedge_flag) || DEFAULT_HEDGE_FLAG,
    position: readNumber(data.position),
    useMargin: readNumber(data.use_margin),
    openPrice: readOptionalNumber(data.open_price) ?? null,
    positionPrice: readOptionalNumber(data.position_price) ?? null,
    legVolumeMultiple: Math.max(readOptionalNumber(data.leg_volume_multiple) ?? 0, 0),
  };
}
