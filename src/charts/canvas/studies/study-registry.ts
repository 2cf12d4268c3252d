import type { Columns, StudyContext, StudyDefinition, StudyParameterSchema } from '../contract';
import { checkStudyDefinition, checkStudyInput, checkStudyOutput } from './definition-checks';
import { outputColumnsOf, StudyCalculationCancelledError } from './study-definition';
import { resolveStudyParameters, type StudyParameters } from './study-parameters';

export interface StudyCalculationRequest {
  id: string;
  definitionVersion?: number;
  parameters?: StudyParameters;
  input: Columns;
}

type CompleteDefinition = StudyDefinition & Required<Pick<StudyDefinition, 'parameters'>>;

interface RegisteredStudy
  extends Required<Pick<StudyDefinition, 'id' | 'version' | 'inputs' | 'plots' | 'pane' | 'parameters'>> {
  /** What it returns. */
  columns: string[];
}

const copyOfPlots = ({ plots }: StudyDefinition) =>
  plots.map((plot) => ({
    ...plot,
    columns: [...plot.columns],
    ...(plot.style && { style: { ...plot.style } }),
  }));

const copyOfSchema = (schema: StudyParameterSchema): StudyParameterSchema =>
  schema.kind === 'string' && schema.values ? { ...schema, values: [...schema.values] } : { ...schema };

const copyOfParameters = ({ parameters = {} }: StudyDefinition) =>
  Object.fromEntries(Object.entries(parameters).map(([name, schema]) => [name, copyOfSchema(schema)]));

/** The studies that a chart can calculate, each in one or more versions. */
export class StudyRegistry {
  readonly #definitions = new Map<string, Map<number, CompleteDefinition>>();
  #listing: RegisteredStudy[] | undefined;

  register(definition: StudyDefinition): void {
    checkStudyDefinition(definition);
    const { id, version } = definition;
    const versions = this.#definitions.get(id) ?? new Map<number, CompleteDefinition>();
    if (versions.has(version)) throw new RangeError(`Duplicate study definition: ${id}@${version}`);
    versions.set(version, {
      ...definition,
      inputs: [...definition.inputs],
      plots: copyOfPlots(definition),
      parameters: copyOfParameters(definition),
    });
    this.#definitions.set(id, versions);
    this.#listing = undefined;
  }

  /** By id, then version. The same list until the next registration: read it, don't change it. */
  list(): readonly RegisteredStudy[] {
    this.#listing ??= [...this.#definitions.values()]
      .flatMap((versions) => [...versions.values()])
      .sort((a, b) => a.id.localeCompare(b.id, 'zh-CN') || a.version - b.version)
      .map((definition) => ({
        id: definition.id,
        version: definition.version,
        inputs: [...definition.inputs],
        columns: outputColumnsOf(definition),
        plots: copyOfPlots(definition),
        pane: definition.pane ?? 'overlay',
        parameters: copyOfParameters(definition),
      }));
    return this.#listing;
  }

  /** The newest version unless one is named. */
  resolve(id: string, version?: number): CompleteDefinition {
    const versions = this.#definitions.get(id);
    if (!versions) throw new RangeError(`Unknown study id: ${id}`);
    const definition = versions.get(version ?? Math.max(...versions.keys()));
    if (!definition) throw new RangeError(`Unknown study definition: ${id}@${version}`);
    return definition;
  }

  async calculate(request: StudyCalculationRequest, context: StudyContext): Promise<Columns> {
    const failWhenCancelled = () => {
      if (context.signal.aborted) throw new StudyCalculationCancelledError();
    };
    failWhenCancelled();
    const definition = this.resolve(request.id, request.definitionVersion);
    const parameters = resolveStudyParameters(definition.parameters, request.parameters ?? {});
    const length = checkStudyInput(definition, request.input);
    const output = await definition.create(parameters).calculate(request.input, context);
    failWhenCancelled();
    checkStudyOutput(definition, output, length);
    return output;
  }
}
