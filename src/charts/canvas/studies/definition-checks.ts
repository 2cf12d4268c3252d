/*
 * Checks a study's definition, and the columns that go into and come out of its calculation. Each
 * check throws at the first thing that does not fit and changes nothing it is given. The length
 * returned by the input check is what the output check expects of each output column.
 */
import type { Columns, StudyDefinition, StudyPlot } from '../contract';
import { outputColumnsOf } from './study-definition';
import { checkParameterSchema } from './study-parameters';

const PLOT_KINDS = new Set(['line', 'histogram', 'fill', 'shape']);

function checkNames(category: string, names: readonly string[]): void {
  if (names.length === 0) throw new RangeError(`Study ${category}s must not be empty`);
  if (names.some((name) => !name.trim())) throw new RangeError(`Study ${category} name must not be empty`);
  // A set drops repeated names, so a smaller size reveals a duplicate.
  if (new Set(names).size !== names.length) throw new RangeError(`Study ${category} names must be unique`);
}

/**
 * `earlier` is shared by all plots of one definition and grows with each call, which is how a
 * repeated id is found. Column names are compared only within their own plot.
 */
function checkPlot({ id, kind, columns }: StudyPlot, earlier: Set<string>): void {
  if (!id.trim()) throw new RangeError('Study plot id must not be empty');
  if (earlier.has(id)) throw new RangeError(`Study plot ids must be unique: ${id}`);
  earlier.add(id);
  if (!PLOT_KINDS.has(kind)) throw new RangeError(`Unsupported study plot kind: ${kind}`);
  checkNames('plot column', columns);
  // A fill lies between two columns; the other kinds draw a single one.
  if (kind === 'fill' && columns.length !== 2) {
    throw new RangeError(`Study fill plot ${id} requires exactly two columns`);
  }
  if (kind !== 'fill' && columns.length !== 1) {
    throw new RangeError(`Study plot ${id} requires exactly one column`);
  }
}

export function checkStudyDefinition({ id, version, inputs, plots, parameters = {} }: StudyDefinition): void {
  if (!id.trim()) throw new RangeError('Study id must not be empty');
  if (!Number.isSafeInteger(version) || version < 1) {
    throw new RangeError('Study definition version must be a positive safe integer');
  }
  checkNames('input', inputs);
  if (plots.length === 0) throw new RangeError('Study plots must not be empty');
  const plotIds = new Set<string>();
  for (const plot of plots) checkPlot(plot, plotIds);
  for (const [name, schema] of Object.entries(parameters)) checkParameterSchema(name, schema);
}

/** Returns the common length of the columns. */
export function checkStudyInput({ id, inputs }: StudyDefinition, input: Columns): number {
  for (const name of Object.keys(input)) {
    // Extra columns are refused here, while a missing one fails the type test below.
    if (!inputs.includes(name)) throw new RangeError(`Unknown ${id} input: ${name}`);
  }
  let length: number | undefined;
  for (const name of inputs) {
    const column = input[name];
    if (!(column instanceof Float64Array)) throw new TypeError(`Study input ${name} must be Float64Array`);
    // The first input sets the length. A length of 0 is kept too, as only undefined is replaced,
    // so columns of 0 and 5 values do not pass.
    length ??= column.length;
    if (column.length !== length) throw new RangeError('Study input lengths must match');
  }
  return length ?? 0;
}

export function checkStudyOutput(definition: StudyDefinition, output: Columns, length: number): void {
  const columns = outputColumnsOf(definition);
  const names = Object.keys(output);
  // An equal count without unknown names means that none is missing: for `dif`, `dea` and `macd`,
  // an output of only two fails by its count.
  if (names.length !== columns.length || names.some((name) => !columns.includes(name))) {
    throw new RangeError(`Study ${definition.id} returned unexpected outputs`);
  }
  for (const name of columns) {
    const column = output[name];
    if (!(column instanceof Float64Array)) throw new TypeError(`Study output ${name} must be Float64Array`);
    if (column.length !== length) throw new RangeError(`Study output ${name} length must match input`);
  }
}
