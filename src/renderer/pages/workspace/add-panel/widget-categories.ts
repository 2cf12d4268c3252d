/*
 * Holds the categories in the order their tabs are shown, and the filter behind the catalogue. A
 * widget may belong to several categories; a search matches part of its label or description, with
 * case taken into account.
 */
import type { WidgetCategory, WidgetFacts } from '../../../ground/desk/catalogue/widget-facts';

export const WIDGET_CATEGORIES: readonly { value: WidgetCategory; label: string }[] = [
  { value: 'analysis', label: '分析' },
  { value: 'market', label: '行情' },
  { value: 'trading', label: '交易' },
];

/** Those of the category; a search looks through all of them. */
export const findWidgetsToAdd = (
  widgets: readonly WidgetFacts[],
  category: WidgetCategory,
  searchText: string,
): readonly WidgetFacts[] =>
  widgets.filter(({ categories, label, description }) =>
    searchText === ''
      ? categories.includes(category)
      : label.includes(searchText) || description.includes(searchText),
  );
