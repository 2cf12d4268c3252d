import { useEffect, useRef } from 'react';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { type AddWidget, addWidget, REFUSE_WIDGET } from './add-widget';

/** Hands out the function that adds widgets to this tab, for as long as it can. */
export function useAddWidget(
  { id: tabId }: WorkspaceTab,
  isReady: boolean,
  mergeIntoId: string | null,
  onReady: ((add: AddWidget) => void) | undefined,
): void {
  const latest = useRef(onReady);
  useEffect(() => {
    latest.current = onReady;
  });
  useEffect(() => {
    if (!isReady) return;
    latest.current?.((request) => ({ ok: addWidget(tabId, request, mergeIntoId) }));
    return () => latest.current?.(REFUSE_WIDGET);
  }, [tabId, isReady, mergeIntoId]);
}
