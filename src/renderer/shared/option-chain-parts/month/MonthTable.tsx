import type { ComponentProps } from 'react';
import { getOptionChainContentWidth } from '../table/geometry';
import { HorizontalSlider } from '../table/HorizontalSlider';
import { OptionChainHeader } from '../table/OptionChainHeader';
import { useOptionChainTableScroll } from '../table/use-option-chain-table-scroll';
import { MonthContent } from './MonthContent';

interface Props extends Omit<ComponentProps<typeof MonthContent>, 'scrollController'> {
  onToggleSort: () => void;
  /** Scrolls in its place; else it is as high as its rows, and what stands around it scrolls. */
  fillContainer?: boolean;
}

/** One month as a table with its slider. */
export function MonthTable({ onToggleSort, fillContainer = true, ...props }: Props) {
  const { profile, expiration, callColumns, sortDirection, focusToken } = props;
  const scrollController = useOptionChainTableScroll({
    contentWidth: getOptionChainContentWidth(callColumns.length),
    enabled: true,
    resetToken: [profile.productUnd, expiration, sortDirection, focusToken].join('|'),
    viewportToken: expiration,
  });
  const header = (
    <OptionChainHeader
      callColumns={callColumns}
      sortDirection={sortDirection}
      scrollController={scrollController}
      onToggleSort={onToggleSort}
    />
  );
  const content = <MonthContent {...props} scrollController={scrollController} />;
  const slider = (
    <div className="shrink-0 border-t px-3 py-1">
      <HorizontalSlider
        ref={scrollController.sliderRef}
        maxOffsetX={scrollController.maxOffsetX}
        onChange={scrollController.setOffsetX}
      />
    </div>
  );
  if (!fillContainer) {
    return (
      <div ref={scrollController.rootRef} className="overflow-x-clip">
        <div className="sticky top-0 z-30 bg-card">
          {header}
          {slider}
        </div>
        {content}
      </div>
    );
  }
  return (
    <div className="flex size-full flex-col">
      <div ref={scrollController.rootRef} className="min-h-0 flex-1 overflow-x-hidden overflow-y-auto">
        {header}
        {content}
      </div>
      {slider}
    </div>
  );
}
