import type { StudyDefinition } from '../contract';

/** What a study returns: every column that a plot shows, once. */
export function outputColumnsOf({ plots }: Pick<StudyDefinition, 'plots'>): string[] {
  return [...new Set(plots.flatMap((plot) => plot.columns))];
}

export class StudyCalculationCancelledError extends Error {
  override readonly name = 'StudyCalculationCancelledError';

  constructor() {
    super('Study calculation was cancelled');
  }
}
