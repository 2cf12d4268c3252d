import { OptionType } from '../pricing/option-types';
import { CATALOG_ENTRIES, type CatalogEntry } from './catalog-entries';
import { type CategoryEntry, CategoryEnum } from './categories';
import { StrategyDefinition as Definition } from './strategy-definition';
import { OptionTemplateItem, StrategyTemplate, type TemplateItem } from './strategy-template';

/** What the strategy menu tells of a definition. */
export interface StrategySpec {
  name: string;
  englishName?: string;
  /** Name of the icon. */
  tag?: string;
  categories: readonly CategoryEntry[];
  construction?: string;
  scenario?: string;
  risk?: string;
  /** Recognised, but not offered. */
  hide?: boolean;
}

/** The display entries in menu order. Filling it gives the definitions their templates. */
export const StrategyCatalog = {
  data: new Map<StrategyDefinition, StrategySpec>(),

  init(): void {
    for (const entry of CATALOG_ENTRIES) {
      const { items } = entry;
      const definition = entry.definition as StrategyDefinition;
      if (items) {
        definition.template = new StrategyTemplate(...items);
        definition.template.isCashSecured = entry.isCashSecured ?? false;
      }
      StrategyCatalog.data.set(definition, createSpec(entry));
    }
  },
};

StrategyCatalog.init();

/**
 * The definitions as others use them. Taken from here rather than from their own module, they bring their templates:
 * a bundler leaves out a module of which nothing is used.
 */
export const StrategyDefinition = Definition as Templated<typeof Definition>;
export type StrategyDefinition = Definition & { template?: StrategyTemplate };

type Templated<Definitions> = {
  [Name in keyof Definitions]: Definitions[Name] extends Definition ? StrategyDefinition : Definitions[Name];
};

/** The definitions that people can pick. */
export const strategyRegistries: readonly (readonly [StrategyDefinition, StrategySpec])[] = [
  ...StrategyCatalog.data,
].filter(([, spec]) => !spec.hide);

/** The definition with that id, if people can pick it. */
export function findStrategyDefinition(id: unknown): StrategyDefinition | undefined {
  return strategyRegistries.find(([definition]) => definition.id === id)?.[0];
}

function createSpec({ definition, items, categories, tag, ...texts }: CatalogEntry): StrategySpec {
  return {
    name: definition.name,
    englishName: texts.englishName,
    tag: tag ?? (items?.length ? definition.slug : undefined),
    categories: categories.map((key) => CategoryEnum[key]),
    construction: items?.length ? `${items.map(describeItem).join('，')}。` : texts.construction,
    scenario: texts.scenario,
    risk: texts.risk,
    hide: !items,
  };
}

function describeItem(item: TemplateItem, _: number, items: readonly TemplateItem[]): string {
  if (!(item instanceof OptionTemplateItem)) return item.quantity > 0 ? '持有标的' : '做空标的';
  const isCall = item.type === OptionType.Call;
  const distance = isCall ? item.steps : -item.steps;
  const place = distance === 0 ? '平值' : `${distance > 0 ? '虚值' : '实值'}${Math.abs(distance)}档`;
  const isFar = items.some(
    (other) => other instanceof OptionTemplateItem && other.desiredDTE < item.desiredDTE,
  );
  const side = item.quantity > 0 ? '买入' : '卖出';
  return `${side}${Math.abs(item.quantity)}手${isFar ? '远月' : ''}${place}${isCall ? '看涨' : '看跌'}期权`;
}
