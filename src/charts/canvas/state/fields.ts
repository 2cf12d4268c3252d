import { isFiniteNumber } from '@/shared-core/format/numbers';
import { isUnixTimestampMs } from '../checks';
import { isPlainRecord } from './json-value';

/** Reads one part of a stored state, or says where it is unsound. */
export type Field<Value> = (value: unknown, path: string) => Value;

function field<Value>(test: (value: unknown) => boolean, wanted: string): Field<Value> {
  return (value, path) => {
    if (!test(value)) throw new RangeError(`Canvas state ${path} must be ${wanted}`);
    return value as Value;
  };
}

export const finite = field<number>(isFiniteNumber, 'a finite number');
export const positive = field<number>(
  (value) => isFiniteNumber(value) && value > 0,
  'a positive finite number',
);
export const notNegative = field<number>((value) => isFiniteNumber(value) && value >= 0, 'non-negative');
export const whole = field<number>(
  (value) => Number.isSafeInteger(value) && (value as number) > 0,
  'a positive safe integer',
);
export const timestamp = field<number>(isUnixTimestampMs, 'inside the supported range of time');
export const flag = field<boolean>((value) => typeof value === 'boolean', 'true or false');
export const text = field<string>((value) => typeof value === 'string', 'a text');
export const id = field<string>((value) => typeof value === 'string' && value !== '', 'a non-empty text');
export const smoothing = field<boolean | number>(
  (value) => typeof value === 'boolean' || isFiniteNumber(value),
  'true, false or a number',
);

export const oneOf = <const Value extends string>(values: readonly Value[]) =>
  field<Value>((value) => (values as readonly unknown[]).includes(value), `one of ${values.join(', ')}`);

export function optional<Value>(read: Field<Value>): Field<Value | undefined> {
  return (value, path) => (value === undefined ? undefined : read(value, path));
}

export function list<Value>(read: Field<Value>): Field<Value[]> {
  return (value, path) => {
    if (!Array.isArray(value)) throw new RangeError(`Canvas state ${path} must be a list`);
    return value.map((item, at) => read(item, `${path}[${at}]`));
  };
}

function requireRecord(value: unknown, path: string): Record<string, unknown> {
  if (!isPlainRecord(value)) throw new RangeError(`Canvas state ${path} must be a record`);
  return value;
}

/** By any names. */
export function mapOf<Value>(read: Field<Value>): Field<Record<string, Value>> {
  return (value, path) =>
    Object.fromEntries(
      Object.entries(requireRecord(value, path)).map(([key, item]) => [key, read(item, `${path}.${key}`)]),
    );
}

type Fields = Record<string, Field<unknown>>;
type Read<Members extends Fields> = {
  [Name in keyof Members as undefined extends ReturnType<Members[Name]> ? never : Name]: ReturnType<
    Members[Name]
  >;
} & {
  [Name in keyof Members as undefined extends ReturnType<Members[Name]> ? Name : never]?: ReturnType<
    Members[Name]
  >;
};

/** Members that aren't listed are left out. */
export function record<Members extends Fields>(members: Members): Field<Read<Members>> {
  return (value, path) => {
    const given = requireRecord(value, path);
    const entries = Object.entries(members).map(([name, read]) => [
      name,
      read(given[name], path ? `${path}.${name}` : name),
    ]);
    return Object.fromEntries(entries.filter(([, item]) => item !== undefined));
  };
}
