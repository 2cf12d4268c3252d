import { use } from 'react';
import { findFactsFile, WIDGETS } from './widget-catalogue';
import type { WidgetFacts } from './widget-facts';
import type { WidgetView } from './widget-view';

const LOADERS = import.meta.glob<WidgetView>('../../../**/*.widget-view.tsx', { import: 'default' });

const FAILURE_HOLDS_MS = 1000;

const loading = new Map<string, Promise<WidgetView>>();
const loaded = new Map<string, WidgetView>();

const findLoader = (type: string) =>
  LOADERS[findFactsFile(type)?.replace(/\.widget\.ts$/, '.widget-view.tsx') ?? ''];

/** Whether widgets of this type can be shown. */
export const hasWidgetView = (type: string): boolean => findLoader(type) !== undefined;

/** What the panel for adding widgets offers. */
export const listOfferedWidgets = (): readonly WidgetFacts[] =>
  WIDGETS.filter(
    ({ type, forDevelopment }) => hasWidgetView(type) && (import.meta.env.DEV || !forDevelopment),
  );

/** Fetches the code of a widget once; also to have it ready before it is shown. */
function loadWidgetView(type: string): Promise<WidgetView> {
  const pending = loading.get(type);
  if (pending) return pending;
  const load = findLoader(type);
  if (!load) throw new Error(`Widget type ${type} has no view`);
  const view = load().then((found) => {
    loaded.set(type, found);
    return found;
  });
  loading.set(type, view);
  // A second try can succeed. It must not begin before the failure is on the screen: React draws again at once
  // what has failed, and would ask for the code for ever.
  view.catch(() => setTimeout(() => loading.delete(type), FAILURE_HOLDS_MS));
  return view;
}

/**
 * The view of a type for which `hasWidgetView` holds. Suspends while its code is fetched, and never once it is
 * there: React would keep the placeholder on the screen for a third of a second.
 */
export const useWidgetView = (type: string): WidgetView => loaded.get(type) ?? use(loadWidgetView(type));
