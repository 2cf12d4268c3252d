import { z } from 'zod';

/** A check for every field of a record, the optional ones included: the type sees to it. */
export type FieldChecks<Record> = { readonly [Field in keyof Record]-?: z.ZodType<Record[Field]> };

export const text = z.string();
/** Goes on as it came: the exchanges' numbers have blanks that must stay. */
export const name = z.string().regex(/\S/);
export const flag = z.boolean();
export const number = z.number();
/** For values that whoever carries the command out judges in words of his own. */
export const anyNumber = z.number().or(z.nan());
export const count = z.int().min(0);
export const volume = z.int().positive();
export const price = z.number().positive();

export function record<Fields extends object>(checks: FieldChecks<Fields>): z.ZodType<Fields> {
  return z.object(checks) as unknown as z.ZodType<Fields>;
}

/** One of the words of a union; the type asks for all of them. */
export function word<Word extends string>(words: Readonly<Record<Word, true>>): z.ZodType<Word> {
  return z.enum(Object.keys(words) as [Word, ...Word[]]) as unknown as z.ZodType<Word>;
}
