import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import { Loading } from '@/components/query-state/Loading';
import type { SymbolInfoRecord } from '@/http/charts/charts-contract';
import { Button } from '@/ui/Button';
import { Command, CommandDialog, CommandInput, CommandItem, CommandList } from '@/ui/Command';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { useSearchEnter } from '../../../shared/search/use-search-enter';
import { CTP_EXCHANGES, SYMBOL_TYPES, searchSymbols, TRADINGVIEW_EXCHANGES } from '../feed/symbol-search';

interface Props {
  /** What was typed to open the search. */
  initialText: string;
  ctpCatalogOnly: boolean;
  onPick: (symbol: string) => void;
  onClose: () => void;
}

const TYPING_PAUSE_MS = 300;
/** Selects know no empty value. */
const ALL = 'ALL';

/** The text after a pause in typing. */
function useSettledText(text: string): string {
  const [settled, setSettled] = useState(text);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(text), TYPING_PAUSE_MS);
    return () => clearTimeout(timer);
  }, [text]);
  return settled;
}

/** Finds a future, an option or a fund for the chart. */
export function SymbolSearch({ initialText, ctpCatalogOnly, onPick, onClose }: Props) {
  const [text, setText] = useState(initialText);
  const [exchange, setExchange] = useState('');
  const [type, setType] = useState<string>(ALL);
  const wanted = text.trim();
  const query = {
    text: useSettledText(wanted),
    exchange,
    type: type === ALL ? '' : type,
    ctpCatalogOnly,
  };
  const found = useQuery({
    queryKey: ['advanced-chart', 'search', query],
    queryFn: ({ signal }) => searchSymbols(query, signal),
    placeholderData: keepPreviousData,
  });

  // What stands there until the answer comes belongs to the text before.
  const isListed = query.text === wanted && !found.isPending && !found.isPlaceholderData;
  const question = [wanted, exchange, type].join('\n');
  const [mark, setMark] = useState({ question, ticker: '' });
  const rows = found.isError ? [] : (found.data ?? []);
  const byArrows = mark.question === question ? rows.find(({ ticker }) => ticker === mark.ticker) : undefined;
  const marked = byArrows ?? rows[0];
  const pressKey = useSearchEnter(question, isListed, () => {
    // Without a text the first contract is nobody's choice.
    const meant = wanted === '' ? byArrows : marked;
    if (meant) onPick(meant.ticker);
  });
  const types = SYMBOL_TYPES.filter(({ value }) => !ctpCatalogOnly || value !== 'fund');
  const exchanges = ctpCatalogOnly ? CTP_EXCHANGES : TRADINGVIEW_EXCHANGES;
  return (
    <CommandDialog open title="搜索品种" onOpenChange={(open) => !open && onClose()}>
      <Command
        shouldFilter={false}
        loop
        value={marked?.ticker ?? ''}
        onValueChange={(ticker) => isListed && setMark({ question, ticker })}
        onKeyDown={pressKey}
      >
        <CommandInput
          // Whoever has typed the first letter over the chart types on behind it.
          autoFocus
          value={text}
          onValueChange={setText}
          placeholder="搜索代码、名称或拼音"
        />
        {/* biome-ignore lint/a11y/noStaticElementInteractions: the menu around it must not take Enter away from the filters */}
        <div
          className="flex items-center justify-between gap-2 border-b px-2 py-1.5"
          onKeyDown={(event) => event.stopPropagation()}
        >
          <PillTabs
            variant="soft"
            items={[
              { key: ALL, label: '全部' },
              ...types.map(({ value, name }) => ({ key: value, label: name })),
            ]}
            activeKey={type}
            onChange={setType}
          />
          <Select value={exchange || ALL} onValueChange={(value) => setExchange(value === ALL ? '' : value)}>
            <SelectTrigger size="xs" aria-label="交易所">
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {exchanges.map(({ value, name }) => (
                <SelectItem key={value} value={value || ALL}>
                  {name}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </div>
        <CommandList className="h-80">
          {found.isPending && <Loading size="sm" />}
          {found.isError && (
            <div role="alert" className="flex flex-col items-center gap-2 py-8 text-destructive">
              品种搜索失败
              <Button size="xs" variant="outline" onClick={() => void found.refetch()}>
                重试
              </Button>
            </div>
          )}
          {found.data?.length === 0 && (
            <p className="py-8 text-center text-xs text-muted-foreground">没有找到品种</p>
          )}
          {rows.map((row) => (
            <Found key={row.ticker} row={row} onPick={onPick} />
          ))}
        </CommandList>
      </Command>
    </CommandDialog>
  );
}

const Found = ({ row, onPick }: { row: SymbolInfoRecord; onPick: (symbol: string) => void }) => (
  <CommandItem value={row.ticker} onSelect={() => onPick(row.ticker)}>
    <span className="w-32 shrink-0 font-semibold">{row.name}</span>
    <span className="truncate text-muted-foreground">{row.description}</span>
    <span className="ml-auto shrink-0 text-2xs text-muted-foreground">
      {SYMBOL_TYPES.find(({ value }) => value === row.type)?.name} {row.exchange}
    </span>
  </CommandItem>
);
