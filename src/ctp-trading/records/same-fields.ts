/** A test whether two records agree in every one of the given fields. */
export function sameFields<T>(fields: readonly (keyof T)[]): (left: T, right: T) => boolean {
  return (left, right) => left === right || fields.every((field) => left[field] === right[field]);
}

/** The names of all fields of a record type, checked to be complete. */
export function fieldsOf<T>(fields: Record<keyof T, true>): readonly (keyof T)[] {
  return Object.keys(fields) as (keyof T)[];
}
