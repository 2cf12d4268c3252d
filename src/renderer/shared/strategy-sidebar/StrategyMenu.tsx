import { FrownIcon, LayoutGridIcon } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { strategyRegistries } from '@/strategy-core/definitions/catalog';
import { CategoryEnum } from '@/strategy-core/definitions/categories';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { CategoryIcon } from './CategoryIcon';
import { StrategyMenuItem } from './StrategyMenuItem';

interface Props {
  definitionId: number;
  onSelect: (definitionId: number) => void;
}

const { BULLISH, BEARISH, NEUTRAL, DIRECTIONAL, CALENDAR } = CategoryEnum;
const CATEGORIES_ICONS = [
  { type: undefined, name: '全部' },
  BULLISH,
  BEARISH,
  NEUTRAL,
  DIRECTIONAL,
  CALENDAR,
];

/** The strategies that can be built, by what they expect of the market. */
export function StrategyMenu({ definitionId, onSelect }: Props) {
  const [category, setCategory] = useState<string>();
  const list = useRef<HTMLDivElement>(null);
  const listed = strategyRegistries.filter(
    ([, { categories }]) => !category || categories.some(({ type }) => type === category),
  );
  useEffect(() => {
    const card = list.current?.querySelector(`[data-strategy-id="${definitionId}"]`);
    card?.scrollIntoView({ behavior: 'smooth', block: 'center' });
  }, [definitionId]);

  return (
    <div ref={list} className="flex flex-col gap-2 p-2 text-xs">
      <div className="grid grid-cols-3 gap-1.5">
        {CATEGORIES_ICONS.map(({ type, name }) => {
          const isChosen = type === category;
          return (
            <Button
              key={name}
              size="xs"
              variant={isChosen ? 'secondary' : 'outline'}
              aria-pressed={isChosen}
              className={cn(isChosen && 'ring-1 ring-primary-ink')}
              onClick={() => setCategory(isChosen ? undefined : type)}
            >
              {type ? <CategoryIcon type={type} className="size-4" /> : <LayoutGridIcon />}
              {name}
            </Button>
          );
        })}
      </div>
      <p className="flex h-5.5 items-center justify-between text-muted-foreground">
        共 {listed.length} 个策略
        {category && (
          <Button variant="link" size="mini" onClick={() => setCategory(undefined)}>
            清除筛选
          </Button>
        )}
      </p>
      {listed.map(([{ id }, strategySpec]) => (
        <StrategyMenuItem
          key={id}
          data-strategy-id={id}
          strategySpec={strategySpec}
          isActive={id === definitionId}
          onSelect={() => id !== definitionId && onSelect(id)}
        />
      ))}
      {listed.length === 0 && (
        <div className="flex flex-col items-center gap-1 py-8 text-muted-foreground">
          <FrownIcon aria-hidden="true" className="size-8" />
          <p className="font-semibold">暂无匹配的策略</p>
          <p>请尝试调整筛选条件</p>
        </div>
      )}
    </div>
  );
}
