import type { LayoutRecord } from '@/http/workspace/workspace-contract';
import { canonicalText } from '../../../ground/desk/tabs/canonical-text';
import { toLayoutPayload, toServerLayout, toWorkspaceTab } from '../../../ground/desk/tabs/layout-payload';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';

const known = new WeakMap<WorkspaceTab, string>();

/** All that a save would bring to the service; the place among the tabs has a request of its own. */
export function getLayoutSignature(tab: WorkspaceTab): string {
  const signature = known.get(tab);
  if (signature !== undefined) return signature;
  // Read back first: what the reader adds by itself, such as a first link switch, is no change.
  const { sort: _place, ...content } = toLayoutPayload(toWorkspaceTab(toServerLayout(tab)));
  const text = canonicalText(content) ?? '';
  known.set(tab, text);
  return text;
}

/** Equals that of the tab which the record describes. */
export const getServerLayoutSignature = (record: LayoutRecord): string =>
  getLayoutSignature(toWorkspaceTab(record));
