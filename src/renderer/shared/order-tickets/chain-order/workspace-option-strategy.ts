import { useEffect } from 'react';
import { create } from 'zustand';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { PickedLegs } from './picked-legs';

/** Legs that wait in a ticket: other widgets of the tab leave their month alone meanwhile. */
export interface WorkspaceOptionStrategy extends PickedLegs {
  readonly expiration: string;
  readonly productUnd: string;
}

const useSelections = create<{ readonly byTabId: Readonly<Record<string, WorkspaceOptionStrategy>> }>()(
  () => ({
    byTabId: {},
  }),
);

const publish = (tabId: string, selection: WorkspaceOptionStrategy) =>
  useSelections.setState(({ byTabId }) => ({ byTabId: { ...byTabId, [tabId]: selection } }));

/** Takes back that selection, and none that another chain has published since. */
const withdraw = (tabId: string, selection: WorkspaceOptionStrategy) =>
  useSelections.setState((state) => {
    const { [tabId]: current, ...others } = state.byTabId;
    return current === selection ? { byTabId: others } : state;
  });

/** The legs picked in the active tab; null while there are none. */
export function useWorkspaceOptionStrategy(): WorkspaceOptionStrategy | null {
  const tabId = useWorkspaceStore((state) => state.activeTabId);
  return useSelections(({ byTabId }) => (tabId ? byTabId[tabId] : undefined) ?? null);
}

export function usePublishedOptionStrategy(tabId: string, selection: WorkspaceOptionStrategy | null): void {
  useEffect(() => {
    if (!selection) return;
    publish(tabId, selection);
    return () => withdraw(tabId, selection);
  }, [tabId, selection]);
}
