import type { WidgetFacts } from './widget-facts';

const FACTS_BY_FILE = import.meta.glob<WidgetFacts>('../../../**/*.widget.ts', {
  eager: true,
  import: 'default',
});

/** Every type of widget, in the order in which they are offered. */
export const WIDGETS: readonly WidgetFacts[] = Object.values(FACTS_BY_FILE).sort(
  (one, other) => one.order - other.order,
);

const byType = new Map(WIDGETS.map((facts) => [facts.type, facts]));

/** Undefined for a type that this version doesn't know. */
export const findWidgetFacts = (type: string): WidgetFacts | undefined => byType.get(type);

const fileByType = new Map(Object.entries(FACTS_BY_FILE).map(([file, { type }]) => [type, file]));

/** The file that holds the facts of a type; its view lies beside it. */
export const findFactsFile = (type: string): string | undefined => fileByType.get(type);
