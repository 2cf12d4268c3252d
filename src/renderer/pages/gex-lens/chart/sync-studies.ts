import type { StudiesApi } from '@/charts/canvas/studies/studies-api';
import { STUDY_DEFS } from '../bars/study-defs';

/** Adds what is wanted and takes away what isn't; the others keep what they have worked out. */
export function syncStudies(studies: StudiesApi, enabled: readonly string[]): void {
  const present = new Map(studies.list().map(({ definitionId, id }) => [definitionId, id]));
  for (const { definitionId, parameters } of STUDY_DEFS) {
    const id = present.get(definitionId);
    const isWanted = enabled.includes(definitionId);
    if (id && !isWanted) studies.remove(id);
    if (!id && isWanted) studies.add({ definitionId, parameters });
  }
}
