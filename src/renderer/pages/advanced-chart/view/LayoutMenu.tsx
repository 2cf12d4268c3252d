/*
 * A menu to save, open, close and remove layouts, and to apply or save chart templates. The layout
 * work is done by the object made in the header; this part only chooses what to call. Two local
 * states decide which dialog is open, one for naming and one for deleting. Both dialogs stand
 * beside the dropdown and not inside it, so they outlive its closing.
 */
import { ChevronDownIcon, LayoutTemplateIcon } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { formatTime } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';
import { chartTemplates, type Templates } from '../chart/templates';
import type { useChartLayout } from '../chart/use-chart-layout';
import type { TradingViewStorageAdapter } from '../storage/storage-adapter';
import { DeleteLayoutDialog } from './DeleteLayoutDialog';
import { NameDialog } from './NameDialog';
import { Records, TemplateItems } from './Records';

interface Props {
  ownerId: string;
  adapter: TradingViewStorageAdapter;
  /**
   * Made by the hook in the header and passed in, so menu and header share one current layout.
   */
  layouts: ReturnType<typeof useChartLayout>;
}

/**
 * Serves twice: on the button while no layout is open, and as the menu item that closes the open
 * one.
 */
const NO_LAYOUT = '未命名布局';

/** Keeps charts as they are, and brings them back. */
export function LayoutMenu({ ownerId, adapter, layouts }: Props) {
  // Null for no dialog, the word layout for saving the chart under a new name, or the templates
  // that a name is asked for. The dialog's title, taken names and save function all follow from
  // this one value.
  const [naming, setNaming] = useState<'layout' | Templates | null>(null);
  // Just the id is kept; the name for the question is looked up at render and is empty if no
  // record has that id.
  const [unwantedId, setUnwantedId] = useState<string | null>(null);
  // Empty while no layout is open. Plain saving is then disabled, as it has no layout to save to,
  // and the item for closing is left out; saving under a new name works either way.
  const { layout } = layouts;
  // Layouts pass an empty list of taken names, so the dialog gives no notice of replacing for
  // them, as it does for templates.
  return (
    <>
      <DropdownMenu>
        <DropdownMenuTrigger asChild>
          <Button
            variant="ghost"
            size="mini"
            aria-label="布局"
            title={layout ? `布局：${layout.name}` : '布局'}
          >
            <LayoutTemplateIcon />
            <span className="hidden max-w-28 truncate @min-[54rem]:inline">{layout?.name ?? NO_LAYOUT}</span>
            <ChevronDownIcon className="text-muted-foreground" />
          </Button>
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end" className="w-64">
          <DropdownMenuItem disabled={!layout} onSelect={layouts.save}>
            保存布局
          </DropdownMenuItem>
          <DropdownMenuItem onSelect={() => setNaming('layout')}>另存为…</DropdownMenuItem>
          <SavedLayouts adapter={adapter} onOpen={layouts.open} onRemove={setUnwantedId}>
            {layout && <DropdownMenuItem onSelect={layouts.close}>{NO_LAYOUT}</DropdownMenuItem>}
          </SavedLayouts>
          <DropdownMenuSeparator />
          {chartTemplates(ownerId, adapter).map((templates) => (
            <TemplateItems key={templates.title} templates={templates} onSave={() => setNaming(templates)} />
          ))}
        </DropdownMenuContent>
      </DropdownMenu>
      {naming && (
        <NameDialog
          title={naming === 'layout' ? '布局另存为' : `保存${naming.title}`}
          taken={naming === 'layout' ? [] : naming.list()}
          onClose={() => setNaming(null)}
          onSave={naming === 'layout' ? layouts.saveAs : naming.save}
        />
      )}
      {unwantedId !== null && (
        <DeleteLayoutDialog
          name={adapter.getAllCharts().find(({ id }) => id === unwantedId)?.name ?? ''}
          onClose={() => setUnwantedId(null)}
          onDelete={() => layouts.remove(unwantedId)}
        />
      )}
    </>
  );
}

interface SavedLayoutsProps {
  adapter: TradingViewStorageAdapter;
  onOpen: (id: string) => void;
  /**
   * Only marks the layout as unwanted; it is removed after the question has been answered.
   */
  onRemove: (id: string) => void;
  /**
   * The item that leaves the open layout, or nothing when none is open.
   */
  children: ReactNode;
}

/**
 * Lists the newest first: timestamps 100, 300 and 200 come out as 300, 200, 100. Each note gives
 * the symbol and the time of the record without its year.
 */
const SavedLayouts = ({ adapter, onOpen, onRemove, children }: SavedLayoutsProps) => (
  <Records
    title="打开布局"
    records={adapter
      .getAllCharts()
      .sort((one, other) => other.timestamp - one.timestamp)
      .map(({ id, name, symbol, timestamp }) => ({
        id,
        name,
        note: `${symbol} ${formatTime(timestamp, 'MM-DD HH:mm')}`,
      }))}
    onOpen={onOpen}
    onRemove={onRemove}
  >
    {children}
  </Records>
);
