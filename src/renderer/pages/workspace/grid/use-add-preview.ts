import { useMemo } from 'react';
import type { WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';
import { planAddition } from './add-widget';
import { type MergePreview, previewMerge } from './merge-preview';
import type { PlacementPlan } from './placement/placement-types';

const PREVIEW_ID = '__workspace_preview__';

export interface AddPreview {
  readonly placement: PlacementPlan | null;
  readonly merge: MergePreview | null;
}

const NOTHING: AddPreview = { placement: null, merge: null };

/** What would become of the tab if a widget of this type were added now. */
export function useAddPreview(
  items: readonly WorkspaceItem[],
  type: string | null,
  mergeIntoId: string | null,
): AddPreview {
  return useMemo(() => {
    const plan = type === null ? null : planAddition(items, type, mergeIntoId, PREVIEW_ID);
    if (!plan) return NOTHING;
    if (plan.placement) return { placement: plan.placement, merge: null };
    return { placement: null, merge: previewMerge([...items, plan.widget], plan.target.id, PREVIEW_ID) };
  }, [items, type, mergeIntoId]);
}
