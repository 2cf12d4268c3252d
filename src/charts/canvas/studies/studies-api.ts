import type { StudyDefinition, StudyPlot } from '../contract';
import type { PlotStyles } from './plot-styles';
import type { StudyParameters } from './study-parameters';

export interface StudyOptions {
  id?: string;
  definitionId: string;
  /** The newest when absent. */
  definitionVersion?: number;
  parameters?: StudyParameters;
  pane?: 'overlay' | 'separate';
  plotStyles?: PlotStyles;
}

export interface StudyState {
  id: string;
  definitionId: string;
  definitionVersion: number;
  parameters: StudyParameters;
  pane: 'overlay' | 'separate';
  plots: Pick<StudyPlot, 'id' | 'kind'>[];
  status: 'calculating' | 'ready' | 'error';
  error?: Error;
}

export interface StudiesApi {
  register(definition: StudyDefinition): void;
  /** Returns its id. */
  add(options: StudyOptions): string;
  /** Other parameters; those that are left out return to their defaults. */
  update(id: string, options: Pick<StudyOptions, 'parameters'>): void;
  remove(id: string): void;
  list(): StudyState[];
  /** Told all studies at once, then each change. */
  subscribe(listener: (state: StudyState) => void): () => void;
}
