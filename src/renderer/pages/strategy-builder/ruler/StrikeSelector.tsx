import { type KeyboardEvent, useRef } from 'react';
import { useElementSize } from '@/components/use-element-size';
import { ActionTip } from '@/components/values/ActionTip';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import { getOptionMatchedExpiration } from '@/strategy-core/records/order-items';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import { OptionCard, type OptionEdits } from '../legs/OptionCard';
import { useSelectedItem } from '../legs/use-selected-item';
import type { AddSelection } from '../session/add-leg';
import { OptionLabel } from './OptionLabel';
import { PanArrow } from './PanArrow';
import { PriceMarker } from './PriceMarker';
import { placeLabels } from './place-labels';
import { StrategyShareButton } from './StrategyShareButton';
import { StrikeMenu } from './StrikeMenu';
import { type StrikeInterest, StrikeTrack } from './StrikeTrack';
import { findNextStrike } from './strike-layout';
import { useRulerCamera } from './use-ruler-camera';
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
  const camera = useRulerCamera(width, values, underlyingPrice);
  const { layout, offset, isAtStart, isAtEnd, moveTo, reveal } = camera;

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
    const next = findNextStrike(values, item, direction);
    if (next === undefined) return;
    props.onOptionStrikesChange(new Map([[item, next]]));
    reveal(next);
  };
  const priceAt = isFiniteNumber(underlyingPrice) ? camera.getPlace(underlyingPrice) : -1;
  const isPriceShown = priceAt >= FIGURE_ROOM && priceAt <= width - FIGURE_ROOM;
  const { activeExpiration, availableExpirations } = props;
  const getMonthLabel = (item: OptionItem) => {
    const month = getOptionMatchedExpiration(item, availableExpirations);
    return month === activeExpiration ? undefined : formatYYMM(month);
  };

  return (
    <section ref={measure} className="relative z-10" aria-label="策略选择">
      <div className="relative z-1 flex w-fit items-center gap-2">
        <ActionTip trigger={<b>策略选择</b>} content={HELP} align="start" />
        <StrategyShareButton />
      </div>
      <fieldset
        ref={ruler}
        aria-label="行权价"
        // The labels have their room in it, the upper ones partly beside the heading.
        className="relative -mt-3 h-31 min-w-0"
        onContextMenu={(event) => event.preventDefault()}
      >
        <div className="absolute inset-x-0 top-12 h-10 rounded-md bg-muted" />
        <div className="absolute inset-0 overflow-hidden">
          <div
            className="absolute top-12 left-0 h-10"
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
          </div>
        </div>
        <PanArrow side="left" hidden={isAtStart} onPan={() => moveTo(offset - width * ARROW_STEP)} />
        <PanArrow side="right" hidden={isAtEnd} onPan={() => moveTo(offset + width * ARROW_STEP)} />
        {isPriceShown && <PriceMarker x={priceAt} onCentre={() => camera.centre(underlyingPrice ?? 0)} />}
        <div className="absolute inset-x-0 top-12 h-0">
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
                  const isPress = event.detail === 0 || !drag.endsDrag();
                  if (isPress && label.item !== selection.selected) selection.select(label.item);
                }}
              />
            ))}
        </div>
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
