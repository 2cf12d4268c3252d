/*
 * Lists the widgets that can be added as a grid of cards, narrowed either by a category or by a
 * search text. The category belongs to the parent and comes back through onCategoryChange, while
 * the search text is kept here and is gone once the component unmounts. Both go into
 * findWidgetsToAdd on each render, and the text wins whenever it isn't empty. Choosing a card and
 * pointing at one are only reported upwards, by widget type.
 */
import { Search } from 'lucide-react';
import { useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { InputGroup, InputGroupAddon, InputGroupInput } from '@/ui/InputGroup';
import type { WidgetCategory } from '../../../ground/desk/catalogue/widget-facts';
import { listOfferedWidgets } from '../../../ground/desk/catalogue/widget-views';
import { WidgetCard } from './WidgetCard';
import { findWidgetsToAdd, WIDGET_CATEGORIES } from './widget-categories';

const CATEGORY_TABS = WIDGET_CATEGORIES.map(({ value, label }) => ({ key: value, label }));

interface Props {
  category: WidgetCategory;
  onCategoryChange: (category: WidgetCategory) => void;
  onChoose: (type: string) => void;
  /** Tells which type is pointed at, or null. */
  onPoint: (type: string | null) => void;
}

/** All widgets that can be added, by category or by name. */
export function WidgetCatalogue({ category, onCategoryChange, onChoose, onPoint }: Props) {
  const [searchText, setSearchText] = useState('');
  const widgets = findWidgetsToAdd(listOfferedWidgets(), category, searchText);
  const search = (text: string) => {
    // The list under the pointer changes with the text. A card that is filtered out while pointed
    // at can't be relied on to report that the pointer left, so the pointed-at type is cleared
    // here.
    setSearchText(text);
    onPoint(null);
  };
  return (
    <>
      <InputGroup className="h-8 shrink-0">
        <InputGroupAddon>
          <Search />
        </InputGroupAddon>
        <InputGroupInput
          size="sm"
          placeholder="搜索组件..."
          aria-label="搜索组件"
          value={searchText}
          onChange={({ target }) => search(target.value)}
        />
      </InputGroup>
      <PillTabs
        items={CATEGORY_TABS}
        // A search looks through all categories, so none of them is lit then.
        activeKey={searchText === '' ? category : undefined}
        onChange={(next) => {
          // Without clearing the text the new category would have no effect, since
          // findWidgetsToAdd ignores the category during a search.
          search('');
          onCategoryChange(next);
        }}
      />
      {widgets.length === 0 ? (
        <EmptyDataState variant="inline" title="未找到相关组件" />
      ) : (
        <div className="-mx-2 grid min-h-0 auto-rows-max grid-cols-2 gap-2 overflow-y-auto px-2 py-0.5">
          {widgets.map((widget) => (
            <WidgetCard
              key={widget.type}
              widget={widget}
              onChoose={() => onChoose(widget.type)}
              onPoint={(isPointedAt) => onPoint(isPointedAt ? widget.type : null)}
            />
          ))}
        </div>
      )}
    </>
  );
}
