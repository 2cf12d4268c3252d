import { ChevronDownIcon } from 'lucide-react';
import { type ComponentProps, useState } from 'react';
import { AutoResizeText } from '@/components/values/AutoResizeText';
import type { StrategySpec } from '@/strategy-core/definitions/catalog';
import { cn } from '@/ui/cn';
import { CategoryIcon } from './CategoryIcon';
import { ThemedSvg } from './ThemedSvg';

interface Props extends Omit<ComponentProps<'article'>, 'onSelect'> {
  strategySpec: StrategySpec;
  isActive?: boolean;
  /** Whether it starts with the whole description. */
  isDescriptionVisible?: boolean;
  onSelect?: () => void;
}

function describe({ construction, scenario, risk }: StrategySpec) {
  const parts = [
    construction && `构建：${construction}`,
    scenario && `场景：${scenario}`,
    risk && `风险：${risk}`,
  ];
  return { summary: scenario ?? construction ?? '', detail: parts.filter(Boolean).join('\n') };
}

/** A strategy that can be built. */
export function StrategyMenuItem({
  strategySpec,
  isActive = false,
  isDescriptionVisible = false,
  onSelect,
  className,
  ...props
}: Props) {
  const [isExpanded, setIsExpanded] = useState(isDescriptionVisible);
  const { name, englishName, tag, categories } = strategySpec;
  const { summary, detail } = describe(strategySpec);
  return (
    <article
      {...props}
      // The list scrolls to the one that was chosen.
      data-moving-row=""
      className={cn(
        'relative rounded-md border border-transparent p-2 hover:border-primary-ink hover:bg-card hover:shadow-raised',
        isActive && 'border-primary-ink bg-card shadow-raised',
        className,
      )}
    >
      {/* The whole card selects; the toggle lies above it. */}
      <button
        type="button"
        aria-label={name}
        aria-pressed={isActive}
        className="absolute inset-0 rounded-md"
        onClick={onSelect}
      />
      <div className="pointer-events-none flex items-center justify-between gap-2">
        <div className="min-w-0 flex-1">
          <div className="w-24">
            <AutoResizeText title={name} maxFontSize={14} minFontSize={10} className="font-semibold">
              {name}
            </AutoResizeText>
            {englishName && (
              <AutoResizeText maxFontSize={12} minFontSize={9} className="text-muted-foreground">
                {englishName}
              </AutoResizeText>
            )}
          </div>
          <div className="mt-1 flex gap-1 overflow-hidden">
            {categories.map(({ type, name: category }) => (
              <span
                key={type}
                className="inline-flex shrink-0 items-center gap-0.5 rounded-xs bg-muted px-1 text-2xs leading-4"
              >
                <CategoryIcon type={type} className="size-3" />
                {category}
              </span>
            ))}
          </div>
        </div>
        {tag && (
          <ThemedSvg
            address={`shared-static/strategy/icons/${tag}.svg`}
            className="h-18 w-40 shrink-0 [&>svg]:size-full"
          />
        )}
      </div>
      {summary && (
        <div className="pointer-events-none mt-1 flex items-start gap-2 text-muted-foreground">
          <p className={cn('min-w-0 flex-1', isExpanded ? 'whitespace-pre-line' : 'truncate')}>
            {isExpanded ? detail : summary}
          </p>
          <button
            type="button"
            aria-expanded={isExpanded}
            className="pointer-events-auto relative inline-flex shrink-0 items-center text-primary-ink"
            onClick={() => setIsExpanded(!isExpanded)}
          >
            {isExpanded ? '收起' : '展开'}
            <ChevronDownIcon
              aria-hidden="true"
              className={cn('size-3.5 transition-transform duration-200', isExpanded && 'rotate-180')}
            />
          </button>
        </div>
      )}
    </article>
  );
}
