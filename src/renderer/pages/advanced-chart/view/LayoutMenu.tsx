import { ChevronDownIcon, LayoutTemplateIcon, Trash2Icon } from 'lucide-react';
import { useState } from 'react';
import { formatTime } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/ui/Dialog';
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';
import { Input } from '@/ui/Input';
import type { useChartLayout } from '../chart/use-chart-layout';
import type { useStudyTemplates } from '../chart/use-study-templates';
import type { TradingViewStorageAdapter } from '../storage/storage-adapter';

interface Props {
  adapter: TradingViewStorageAdapter;
  layouts: ReturnType<typeof useChartLayout>;
  templates: ReturnType<typeof useStudyTemplates>;
}

type Naming = 'layout' | 'template';
const NAMING_TITLES = { layout: '布局另存为', template: '保存指标模板' } as const;

/** Keeps charts as they are, and brings them back. */
export function LayoutMenu({ adapter, layouts, templates }: Props) {
  const [naming, setNaming] = useState<Naming | null>(null);
  const { layout } = layouts;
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
            <span className="hidden max-w-28 truncate @min-[54rem]:inline">
              {layout?.name ?? '未命名布局'}
            </span>
            <ChevronDownIcon className="text-muted-foreground" />
          </Button>
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end" className="w-64">
          <DropdownMenuItem disabled={!layout} onSelect={layouts.save}>
            保存布局
          </DropdownMenuItem>
          <DropdownMenuItem onSelect={() => setNaming('layout')}>另存为…</DropdownMenuItem>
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
            onOpen={layouts.open}
            onRemove={layouts.remove}
          />
          <DropdownMenuSeparator />
          <DropdownMenuItem onSelect={() => setNaming('template')}>保存指标模板…</DropdownMenuItem>
          <Records
            title="应用指标模板"
            records={adapter.getAllStudyTemplates().map((name) => ({ id: name, name, note: '' }))}
            onOpen={templates.apply}
            onRemove={templates.remove}
          />
        </DropdownMenuContent>
      </DropdownMenu>
      {naming && (
        <NameDialog
          title={NAMING_TITLES[naming]}
          onClose={() => setNaming(null)}
          onSave={naming === 'layout' ? layouts.saveAs : templates.save}
        />
      )}
    </>
  );
}

interface RecordsProps {
  title: string;
  records: readonly { id: string; name: string; note: string }[];
  onOpen: (id: string) => void;
  onRemove: (id: string) => void;
}

const Records = ({ title, records, onOpen, onRemove }: RecordsProps) =>
  records.length > 0 && (
    <>
      <DropdownMenuLabel>{title}</DropdownMenuLabel>
      <div className="max-h-48 overflow-y-auto">
        {records.map(({ id, name, note }) => (
          <div key={id} className="flex items-center">
            <DropdownMenuItem className="min-w-0 flex-1" onSelect={() => onOpen(id)}>
              <span className="truncate">{name}</span>
              <span className="ml-auto shrink-0 text-2xs text-muted-foreground">{note}</span>
            </DropdownMenuItem>
            <DropdownMenuItem aria-label={`删除 ${name}`} title="删除" onSelect={() => onRemove(id)}>
              <Trash2Icon />
            </DropdownMenuItem>
          </div>
        ))}
      </div>
    </>
  );

function NameDialog({
  title,
  onSave,
  onClose,
}: {
  title: string;
  onSave: (name: string) => void;
  onClose: () => void;
}) {
  const [name, setName] = useState('');
  return (
    <Dialog open onOpenChange={(open) => !open && onClose()}>
      <DialogContent className="max-w-80" aria-describedby={undefined}>
        <form
          className="grid gap-4"
          onSubmit={(event) => {
            event.preventDefault();
            onSave(name.trim());
            onClose();
          }}
        >
          <DialogHeader>
            <DialogTitle>{title}</DialogTitle>
          </DialogHeader>
          <Input
            autoFocus
            aria-label="名称"
            placeholder="名称"
            maxLength={40}
            value={name}
            onChange={(event) => setName(event.target.value)}
          />
          <DialogFooter>
            <Button type="submit" size="sm" disabled={name.trim() === ''}>
              保存
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  );
}
