import { SearchIcon } from 'lucide-react';
import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { ComposedInput } from '@/ui/ComposedInput';
import { useSearchEnter } from '../../search/use-search-enter';
import { CheckBox } from './CheckBox';
import { OptionList } from './OptionList';
import { findBestOption, groupOptions, type MultiSelectOption, shareOf, toggleValues } from './options';

interface Props {
  options: readonly MultiSelectOption[];
  value: readonly string[];
  onValueChange: (value: string[]) => void;
  /** A full choice means "no filter". */
  isFilter: boolean;
  singleSelect: boolean;
  searchPlaceholder: string;
  emptyText: string;
  /** Groups that show no more than their names. */
  collapsed: ReadonlySet<string>;
  onCollapsedChange: (collapsed: ReadonlySet<string>) => void;
  onClose: () => void;
}

const NONE: ReadonlySet<string> = new Set();

/** The open list: a search, and the options that it finds. */
export function MultiSelectPanel({ options, value, onValueChange, singleSelect, ...props }: Props) {
  const [search, setSearch] = useState('');
  const query = search.trim().toLowerCase();
  const chosen = useMemo(() => new Set(value), [value]);
  const groups = useMemo(() => groupOptions(options, query), [options, query]);

  function toggleValue(key: string): void {
    if (!singleSelect) onValueChange(toggleValues(value, [key]));
    else if (!chosen.has(key)) onValueChange([key]);
    if (singleSelect) props.onClose();
  }

  const best = useMemo(() => findBestOption(groups, query)?.value, [groups, query]);
  const takeBest = useSearchEnter(query, options.length > 0, () => {
    if (best === undefined) return;
    const isUnfiltered = props.isFilter && chosen.size === options.length;
    if (isUnfiltered) onValueChange([best]);
    else if (singleSelect || !chosen.has(best)) toggleValue(best);
  });
  // Enter takes what the user sees.
  const list = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    if (best !== undefined) list.current?.querySelector('[data-best]')?.scrollIntoView({ block: 'nearest' });
  }, [best]);

  function toggleCollapsed(key: string): void {
    if (query !== '') return;
    const next = new Set(props.collapsed);
    if (!next.delete(key)) next.add(key);
    props.onCollapsedChange(next);
  }

  return (
    <>
      <div className="flex h-9 shrink-0 items-center gap-2 border-b px-3 has-focus-visible:border-ring">
        <SearchIcon aria-hidden="true" className="size-3.5 shrink-0 text-muted-foreground" />
        <ComposedInput
          value={search}
          placeholder={props.searchPlaceholder}
          aria-label={props.searchPlaceholder}
          onChange={(event) => setSearch(event.target.value)}
          onKeyDown={takeBest}
          className="h-full min-w-0 flex-1 bg-transparent outline-hidden"
        />
      </div>
      {props.isFilter && <AllOptions options={options} chosen={chosen} onValueChange={onValueChange} />}
      <div ref={list} className="max-h-75 min-h-0 overflow-y-auto p-1">
        <OptionList
          groups={groups}
          best={best}
          chosen={chosen}
          collapsed={query === '' ? props.collapsed : NONE}
          singleSelect={singleSelect}
          emptyText={props.emptyText}
          onToggleValue={toggleValue}
          onToggleGroup={(values) => onValueChange(toggleValues(value, values))}
          onToggleCollapsed={toggleCollapsed}
        />
      </div>
    </>
  );
}

interface AllOptionsProps extends Pick<Props, 'options' | 'onValueChange'> {
  chosen: ReadonlySet<string>;
}

function AllOptions({ options, chosen, onValueChange }: AllOptionsProps) {
  const values = options.map((option) => option.value);
  const share = shareOf(values, chosen);
  const count = values.filter((value) => chosen.has(value)).length;
  return (
    <div className="flex h-8 shrink-0 items-center justify-between border-b px-3 text-muted-foreground">
      <span aria-live="polite">{`显示 ${count} / ${options.length} 个品种`}</span>
      <button
        type="button"
        disabled={options.length === 0}
        aria-label={share === 'all' ? '取消全选' : '全选'}
        onClick={() => onValueChange(share === 'all' ? [] : values)}
        className="flex h-6 items-center gap-1.5 rounded-sm px-1 hover:text-foreground disabled:opacity-50"
      >
        <CheckBox share={share} /> 全选
      </button>
    </div>
  );
}
