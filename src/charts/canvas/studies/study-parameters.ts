import type { StudyParameter, StudyParameterSchema } from '../contract';

type Schemas = Record<string, StudyParameterSchema>;
export type StudyParameters = Record<string, StudyParameter>;

export function checkParameterSchema(name: string, schema: StudyParameterSchema): void {
  if (!name.trim()) throw new RangeError('Study parameter name must not be empty');
  switch (schema.kind) {
    case 'number': {
      const { minimum, maximum } = schema;
      for (const value of [schema.default, minimum, maximum]) {
        if (value !== undefined && !Number.isFinite(value)) {
          throw new RangeError(`Study parameter ${name} must be finite`);
        }
      }
      if (minimum !== undefined && maximum !== undefined && minimum > maximum) {
        throw new RangeError(`Study parameter ${name} minimum must not exceed maximum`);
      }
      break;
    }
    case 'boolean':
      break;
    case 'string': {
      const { values } = schema;
      const isSound =
        !values ||
        (values.length > 0 &&
          values.every((value) => typeof value === 'string') &&
          new Set(values).size === values.length);
      if (!isSound) throw new RangeError(`Study parameter ${name} values must be non-empty and unique`);
      break;
    }
    default:
      throw new RangeError(`Study parameter ${name} has an unsupported schema kind`);
  }
  if (schema.default !== undefined) checkValue(name, schema, schema.default);
}

function checkValue(name: string, schema: StudyParameterSchema, value: StudyParameter): void {
  switch (schema.kind) {
    case 'number':
      if (typeof value !== 'number' || !Number.isFinite(value)) {
        throw new TypeError(`Study parameter ${name} must be a finite number`);
      }
      if (schema.integer && !Number.isSafeInteger(value)) {
        throw new RangeError(`Study parameter ${name} must be a safe integer`);
      }
      if (schema.minimum !== undefined && value < schema.minimum) {
        throw new RangeError(`Study parameter ${name} is below minimum`);
      }
      if (schema.maximum !== undefined && value > schema.maximum) {
        throw new RangeError(`Study parameter ${name} exceeds maximum`);
      }
      break;
    case 'boolean':
      if (typeof value !== 'boolean') throw new TypeError(`Study parameter ${name} must be boolean`);
      break;
    case 'string':
      if (typeof value !== 'string') throw new TypeError(`Study parameter ${name} must be a string`);
      if (schema.values && !schema.values.includes(value)) {
        throw new RangeError(`Study parameter ${name} is unsupported`);
      }
  }
}

/** The values that were given, and the defaults for the others. */
export function resolveStudyParameters(schemas: Schemas, given: Partial<StudyParameters>): StudyParameters {
  for (const name of Object.keys(given)) {
    if (!Object.hasOwn(schemas, name)) throw new RangeError(`Unknown study parameter: ${name}`);
  }
  const resolved: StudyParameters = {};
  for (const [name, schema] of Object.entries(schemas)) {
    const value = Object.hasOwn(given, name) ? given[name] : schema.default;
    if (value === undefined) throw new RangeError(`Missing study parameter: ${name}`);
    checkValue(name, schema, value);
    resolved[name] = value;
  }
  return resolved;
}
