import type { Columns, StudyDefinition } from '../contract';
import type { ResolvedPlotStyle } from './plot-styles';
import type { StudyState } from './studies-api';
import type { StudyParameters } from './study-parameters';
import type { StudyResources } from './study-resources';

export interface StudyInstance extends StudyResources {
  readonly id: string;
  readonly definition: StudyDefinition;
  parameters: StudyParameters;
  readonly plotStyles: ReadonlyMap<string, ResolvedPlotStyle>;
  status: StudyState['status'];
  error?: Error | undefined;
  /** Of the calculation whose result is wanted. */
  run: AbortController;
  lastOutput?: Columns | undefined;
}

export function stateOf({ id, definition, parameters, pane, status, error }: StudyInstance): StudyState {
  return {
    id,
    definitionId: definition.id,
    definitionVersion: definition.version,
    parameters: { ...parameters },
    pane,
    plots: definition.plots.map((plot) => ({ id: plot.id, kind: plot.kind })),
    status,
    ...(error && { error }),
  };
}
