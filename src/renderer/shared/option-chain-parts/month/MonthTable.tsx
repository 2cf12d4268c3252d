import type { ComponentProps } from 'react';
import { getOptionChainContentWidth } from '../table/geometry';
import { HorizontalSlider } from '../table/HorizontalSlider';
import { OptionChainHeader } from '../table/OptionChainHeader';
import { useOptionChainTableScroll } from '../table/use-option-chain-table-scroll';
import { MonthContent } from './MonthContent';

interface Props extends Omit<ComponentProps<typeof MonthContent>, 'scrollController'> {
  onToggleSort: () => void;
}

/** One month as a table that fills its place and scrolls in it. */
export function MonthTable({ onToggleSort, ...props }: Props) {
  const { profile, expiration, callColumns, sortDirection } = props;
  const scrollController = useOptionChainTableScroll({
    contentWidth: getOptionChainContentWidth(callColumns.length),
    enabled: true,
    resetToken: [profile.productUnd, expiration, sortDirection].join('|'),
    viewportToken: expiration,
  });
  return (
    <div className="flex size-full flex-col">
      <div ref={scrollController.rootRef} className="min-h-0 flex-1 overflow-x-hidden overflow-y-auto">
        <OptionChainHeader
          callColumns={callColumns}
          sortDirection={sortDirection}
          scrollController={scrollController}
          onToggleSort={onToggleSort}
        />
        <MonthContent {...props} scrollController={scrollController} />
      </div>
      <div className="shrink-0 border-t px-3 py-1">
        <HorizontalSlider
          ref={scrollController.sliderRef}
          maxOffsetX={scrollController.maxOffsetX}
          onChange={scrollController.setOffsetX}
        />
      </div>
    </div>
  );
}
