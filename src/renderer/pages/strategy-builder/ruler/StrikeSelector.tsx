import { ChevronLeftIcon, ChevronRightIcon } from 'lucide-react';
import { type KeyboardEvent, useMemo, useRef, useState } from 'react';
import { ActionTip } from '@/components/values/ActionTip';
import { clamp, isFiniteNumber } from '@/shared-core/format/numbers';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import { getOptionMatchedExpiration } from '@/strategy-core/records/order-items';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import { cn } from '@/ui/cn';
import { useSteadyHandler } from '@/ui/use-latest';
import { useElementSize } from '../../../shared/payoff/analysis/use-element-size';
import { OptionCard, type OptionEdits } from '../legs/OptionCard';
import { useSelectedItem } from '../legs/use-selected-item';
import type { AddSelection } from '../session/add-leg';
import { OptionLabel } from './OptionLabel';
import { placeLabels } from './place-labels';
import { StrategyShareButton } from './StrategyShareButton';
import { StrikeMenu } from './StrikeMenu';
import { type StrikeInterest, StrikeTrack } from './StrikeTrack';
import { buildStrikeSelectorLayout, findClosestStrike, getTrackPosition } from './strike-layout';
import { useStrikeMenu } from './use-strike-menu';
import { useStrikeSelectorInteractions } from './use-strike-selector-interactions';

interface Props extends OptionEdits {
  strikes: readonly StrikeInterest[];
  openOptions: readonly OptionItem[];
  /** YYYYMM */
  activeExpiration: string;
  /** YYMM, where a new option would be of another month. */
  newLegMonth?: string;
  underlyingPrice?: number;
  availableExpirations: readonly AvailableExpiration[];
  onAddOption: (selection: AddSelection) => void;
  onOptionStrikesChange: (strikes: ReadonlyMap<OptionItem, number>) => void;
}

const HELP = [
  '刻度上方是买入的期权，下方是卖出的期权。',
  '• 拖动标签：更改行权价；按住 Ctrl 一起移动所有期权',
  '• 点击标签：更改数量、成本价、到期月，或删除',
  '• 停在行权价上：添加期权',
  '• 刻度上的柱：左为看涨、右为看跌期权的持仓量',
].join('\n');

/** How much of the ruler an arrow moves on. */
const ARROW_STEP = 0.6;
const ARROW_WIDTH = 28;
/** Half of a strike's figure: at the ends none is shown in part. */
const FIGURE_ROOM = 16;

/** The strikes of a month as a ruler, with the option legs at theirs. */
export function StrikeSelector({ strikes, openOptions, underlyingPrice, ...props }: Props) {
  const ruler = useRef<HTMLFieldSetElement>(null);
  const [measure, size] = useElementSize<HTMLDivElement>();
  const width = size?.width ?? 0;
  const values = strikes.map(({ strike }) => strike);
  // Pads and offset belong to the price of the first moment: the ruler must not slide under the pointer.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  const layout = useMemo(
    () => buildStrikeSelectorLayout({ viewportWidth: width, strikes: values, underlyingPrice }),
    [width, values.join()],
  );
  const [scroll, setScroll] = useState({ layout, offset: layout.initialOffset });
  const offset = scroll.layout === layout ? scroll.offset : layout.initialOffset;
  const isAtStart = offset <= 0;
  const isAtEnd = offset >= layout.maxOffset;
  const moveTo = useSteadyHandler((next: number) =>
    setScroll({ layout, offset: clamp(next, 0, layout.maxOffset) }),
  );
  const show = (price: number) => moveTo(getTrackPosition(layout, price) - width / 2);
  const reveal = useSteadyHandler((strike: number) => {
    const x = getTrackPosition(layout, strike) - offset;
    if (x < 0 || x > width) show(strike);
  });

  const drag = useStrikeSelectorInteractions({
    rulerRef: ruler,
    layout,
    offset,
    strikes: values,
    openOptions,
    onOptionStrikesChange: props.onOptionStrikesChange,
    onOffsetChange: moveTo,
  });
  const menu = useStrikeMenu(drag.isDragging);
  const selection = useSelectedItem(openOptions);

  const moveByKeys = (item: OptionItem) => (event: KeyboardEvent) => {
    const direction = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
    if (!direction) return;
    event.preventDefault();
    const next = values[values.indexOf(findClosestStrike(values, item.desiredStrike)) + direction];
    if (next === undefined) return;
    props.onOptionStrikesChange(new Map([[item, next]]));
    reveal(next);
  };
  const { activeExpiration, availableExpirations } = props;
  const getMonthLabel = (item: OptionItem) => {
    const month = getOptionMatchedExpiration(item, availableExpirations);
    return month === activeExpiration ? undefined : (formatYYMM(month) ?? undefined);
  };

  return (
    <section ref={measure} className="relative z-10 pb-9" aria-label="策略选择">
      <div className="flex items-center gap-2 pb-7">
        <ActionTip trigger={<b>策略选择</b>} content={HELP} align="start" />
        <StrategyShareButton />
      </div>
      <fieldset
        ref={ruler}
        aria-label="行权价"
        className="relative h-10 min-w-0 rounded-md bg-muted"
        onContextMenu={(event) => event.preventDefault()}
      >
        <div className="absolute inset-0 overflow-x-clip">
          <div
            className="absolute inset-y-0 left-0"
            style={{ width: layout.trackWidth, translate: `${-offset}px` }}
          >
            <StrikeTrack
              layout={layout}
              strikes={strikes}
              from={offset + FIGURE_ROOM + (isAtStart ? 0 : ARROW_WIDTH)}
              to={offset + width - FIGURE_ROOM - (isAtEnd ? 0 : ARROW_WIDTH)}
              centre={underlyingPrice ?? layout.minStrike}
              onPointAt={menu.pointAt}
              onLeave={menu.leave}
              onOpen={menu.press}
              onReveal={reveal}
            />
            {isFiniteNumber(underlyingPrice) && (
              <div
                className="pointer-events-none absolute -top-4 bottom-0 border-l border-dashed border-primary-ink"
                style={{ left: getTrackPosition(layout, underlyingPrice) }}
              >
                <button
                  type="button"
                  aria-label="将最新价居中"
                  className="pointer-events-auto absolute -top-0.5 left-0 -translate-x-1/2 rounded-xs bg-background px-1 text-2xs leading-4 whitespace-nowrap text-primary-ink"
                  onClick={() => show(underlyingPrice)}
                >
                  最新价
                </button>
              </div>
            )}
          </div>
        </div>
        <PanArrow side="left" hidden={isAtStart} onPan={() => moveTo(offset - width * ARROW_STEP)} />
        <PanArrow side="right" hidden={isAtEnd} onPan={() => moveTo(offset + width * ARROW_STEP)} />
        {width > 0 &&
          placeLabels(openOptions, layout, offset).map((label) => (
            <OptionLabel
              key={label.item.key}
              label={label}
              expirationLabel={getMonthLabel(label.item)}
              {...drag.labelHandlers(label.item)}
              onPointerEnter={menu.close}
              onKeyDown={moveByKeys(label.item)}
              onClick={(event) => {
                if (event.detail === 0 || !drag.endsDrag()) selection.select(label.item);
              }}
            />
          ))}
      </fieldset>
      <StrikeMenu
        menu={menu}
        month={props.newLegMonth}
        onSelect={props.onAddOption}
        sideOffset={openOptions.some(({ isShort }) => isShort) ? 34 : 8}
      />
      <OptionCard {...props} openOptions={openOptions} selection={selection} />
    </section>
  );
}

interface PanArrowProps {
  side: 'left' | 'right';
  hidden: boolean;
  onPan: () => void;
}

function PanArrow({ side, hidden, onPan }: PanArrowProps) {
  if (hidden) return null;
  const isLeft = side === 'left';
  const Icon = isLeft ? ChevronLeftIcon : ChevronRightIcon;
  return (
    <button
      type="button"
      aria-label={isLeft ? '更低行权价' : '更高行权价'}
      onClick={onPan}
      className={cn(
        'absolute inset-y-0 z-1 flex w-10 items-center from-muted from-40% to-transparent text-muted-foreground hover:text-foreground',
        isLeft ? 'left-0 justify-start bg-linear-to-r' : 'right-0 justify-end bg-linear-to-l',
      )}
    >
      <Icon className="size-4" />
    </button>
  );
}
