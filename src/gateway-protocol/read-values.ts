import { isTradableSpreadQuotePrice } from '@/shared-core/format/prices';
import { isRecord } from '@/shared-core/records';
import type { GatewayData } from './message';
import { parseNumber, parseOptionalBool, removeNul } from './parse';

/*
 * How the values of gateway messages are read. An unreadable value gives a default and never fails;
 * only codes do, in the normalisers that they are handed to.
 */

export function readText(value: unknown, fallback = ''): string {
  if (typeof value === 'string') return removeNul(value);
  return typeof value === 'number' ? String(value) : fallback;
}

export const readNumber = parseNumber;

/** Absent when the field is missing; a field that is there but unreadable gives 0. */
export function readNumberIfGiven(value: unknown): number | undefined {
  return value === undefined || value === null ? undefined : readNumber(value);
}

export function readTextIfGiven(value: unknown): string | undefined {
  return value === undefined || value === null ? undefined : readText(value);
}

export function readOptionalNumber(value: unknown): number | undefined {
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined;
}

/** Counters mark an amount that they do not know like a price that they do not have. */
export function isAmount(value: unknown): boolean {
  return value !== undefined && value !== null && isTradableSpreadQuotePrice(readNumber(value));
}

export function readAmount(value: unknown): number {
  return isAmount(value) ? readNumber(value) : 0;
}

export function readPlainNumber(value: unknown): number {
  return readOptionalNumber(value) ?? 0;
}

export function readOptionalBoolean(value: unknown): boolean | undefined {
  return parseOptionalBool(value) ?? undefined;
}

export function readFlag(value: unknown): boolean {
  return value === true;
}

export function readRecord(value: unknown): GatewayData {
  return isRecord(value) ? value : {};
}

export function readRecords(value: unknown): readonly GatewayData[] {
  return Array.isArray(value) ? value.map(readRecord) : [];
}

/** The rows of a list message. */
export function readItems(data: GatewayData): readonly GatewayData[] {
  return readRecords(data.items);
}

/** Whether a frame ends the answer that it belongs to. */
export function readIsLast(data: GatewayData): boolean {
  return parseOptionalBool(data.is_last) === true;
}

/** The code and text of a failed acknowledgement. */
export function readError(data: GatewayData): { errorCode: string; errorMessage: string } {
  const { code, message } = readRecord(data.error);
  return { errorCode: readText(code), errorMessage: readText(message) };
}

/** CTP's errors are numbers, also where they are written as text; the gateway's own are words. */
export function readErrorCode(value: unknown): number | string | undefined {
  if (typeof value === 'number') return value;
  if (typeof value !== 'string') return undefined;
  const code = Number(value);
  return Number.isFinite(code) ? code : value;
}

/** Drops the fields without a value, so that a merge keeps what was known of them. */
export function present<T extends object>(fields: T): Present<T> {
  const kept: Record<string, unknown> = {};
  for (const [field, value] of Object.entries(fields)) {
    if (value !== undefined) kept[field] = value;
  }
  return kept as Present<T>;
}

type Present<T> = { [Field in keyof T]?: Exclude<T[Field], undefined> };
