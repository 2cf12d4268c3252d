/*
 * Offers the global search dialog with its trigger button, and holds two states: whether the
 * search is open and which document is previewed. Each kind of result leaves by its own callback:
 * a product goes to the current page or to its chart, a tool to navigation, a document to the
 * preview dialog. The same symbol data feeds the dialog, the preparation of its texts and the
 * hidden rehearsal.
 */
import { SearchIcon } from 'lucide-react';
import { type ComponentProps, useEffect, useState } from 'react';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { isTextEntryTarget } from '@/ui/text-entry';
import { type DocContent, findContent } from '../../ground/help/documents/doc-tree';
import { TeachingContentPreviewDialog } from '../../ground/help/documents/TeachingContentPreviewDialog';
import { tarvikTeachingConfig } from '../../ground/help/documents/teaching-config';
import { useNavigation } from '../../ground/navigation/navigation';
import { buildLightChartPath } from '../../ground/navigation/page-paths';
import { getKeyboardShortcutKeys, KEYBOARD_SHORTCUTS } from '../../ground/shortcuts/keyboard-shortcuts';
import { ShortcutKeys } from '../../ground/shortcuts/ShortcutKeys';
import { useKeyboardShortcut } from '../../ground/shortcuts/use-keyboard-shortcut';
import { tarvikSearchDocEntries } from '../../shared/search/doc-entries';
import { prepareSearch } from '../../shared/search/prepare-search';
import { SymbolFilter } from '../../shared/search/SymbolFilter';
import { type SymbolSelection, useDesktopSymbolSelectHandler } from '../../shared/search/symbol-channels';
import { tarvikSearchToolEntries } from '../../shared/search/tool-entries';
import { useSymbolFilterData } from '../../shared/watchlist/use-symbol-filter-data';
import { SearchRehearsal } from './SearchRehearsal';

const { search } = KEYBOARD_SHORTCUTS;

/** The search for everything: a button of the sidebar, and "/" from anywhere. */
export function TarvikGlobalSearch() {
  const data = useSymbolFilterData();
  const { push } = useNavigation();
  const selectOnPage = useDesktopSymbolSelectHandler();
  const [open, setOpen] = useState(false);
  const [preview, setPreview] = useState<DocContent>();

  const { profiles } = data;
  // What prepareSearch returns becomes the effect's cleanup, so it is run before the next
  // preparation when the profiles change, and on unmount.
  useEffect(() => {
    const toolTexts = tarvikSearchToolEntries.flatMap(({ title, group, description = '' }) => [
      title,
      group,
      description,
    ]);
    return prepareSearch([...toolTexts, ...profiles.map(({ productAlias }) => productAlias)]);
  }, [profiles]);

  const openByKey = (event: KeyboardEvent) => {
    // A choice could lead away from the page, and unsaved work in such a dialog would end with it.
    const isEditing = document.querySelector('[role="dialog"][data-ends-with-page]') !== null;
    // Returns before the event is touched, so a "/" typed into a text field still arrives there.
    if (isEditing || isTextEntryTarget(event.target)) return;
    // Holds back the browser's own action for the key, which would otherwise follow the opening of
    // the search.
    event.preventDefault();
    setOpen(true);
  };
  useKeyboardShortcut([{ binding: search.binding, onKeyDown: openByKey }]);

  /** A page with a product of its own shows the chosen one; from others the way leads to its chart. */
  function selectProduct(selection: SymbolSelection): void {
    // Needed only when the page has no handler of its own; if no path can be built either, the
    // choice has no effect.
    const path = buildLightChartPath(selection.productUnd, selection.expiration);
    if (selectOnPage) selectOnPage(selection);
    else if (path) push(path);
  }

  return (
    <>
      <SymbolFilter
        variant="omnisearch"
        data={data}
        open={open}
        onOpenChange={setOpen}
        onSelect={selectProduct}
        onSelectTool={push}
        // The search closes first: of two dialogs that change places at once neither would let go of the page.
        onSelectDoc={({ id }) =>
          queueMicrotask(() => setPreview(findContent(tarvikTeachingConfig.docsData, id)))
        }
        toolEntries={tarvikSearchToolEntries}
        docEntries={tarvikSearchDocEntries}
        trigger={<SearchButton />}
      />
      <SearchRehearsal data={data} />
      <TeachingContentPreviewDialog
        open={preview !== undefined}
        onOpenChange={(isOpen) => {
          // Clearing the content is what closes the dialog, as its open state is derived from it.
          if (!isOpen) setPreview(undefined);
        }}
        content={preview}
      />
    </>
  );
}

/**
 * Props handed in come after the type and the aria attributes and can replace them. The class name
 * comes last, so one that is passed in is dropped.
 */
const SearchButton = (props: ComponentProps<'button'>) => (
  <Tooltip>
    <TooltipTrigger asChild onFocus={(event) => event.preventDefault()}>
      <button
        type="button"
        aria-label="搜索品种、菜单、文档"
        aria-keyshortcuts={getKeyboardShortcutKeys(search).join('+')}
        {...props}
        className="flex size-10 items-center justify-center rounded-lg text-muted-foreground transition-colors hover:bg-accent hover:text-foreground"
      >
        <SearchIcon size={20} />
      </button>
    </TooltipTrigger>
    <TooltipContent side="right" sideOffset={8} className="flex items-center gap-2">
      {search.label}
      <ShortcutKeys shortcuts={search} />
    </TooltipContent>
  </Tooltip>
);
