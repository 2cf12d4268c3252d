import { createRoot } from 'react-dom/client';
import '@/ui/theme.css';
import { TARVIK_OPTION_CHAIN_CALL_COLUMNS } from '@/renderer/shared/option-chain-parts/columns/option-chain-columns';
import { getOptionChainContentWidth } from '@/renderer/shared/option-chain-parts/table/geometry';
import { OptionChainHeader } from '@/renderer/shared/option-chain-parts/table/OptionChainHeader';
import { OptionChainTable } from '@/renderer/shared/option-chain-parts/table/OptionChainTable';
import { useOptionChainTableScroll } from '@/renderer/shared/option-chain-parts/table/use-option-chain-table-scroll';
import { CtpTradingContext } from '@/renderer/shared/trading/provider/trading-context';
import { createTradingCore } from '@/renderer/shared/trading/provider/trading-core';
import { timeCallbacks } from '../../callback-time';
import { drawFrames } from '../../frames';
import { chain, model, move } from './busy-chain';

const callColumns = TARVIK_OPTION_CHAIN_CALL_COLUMNS;
const NO_LEGS: ReadonlySet<string> = new Set();
const HEAD_HEIGHT = 65;

function Bench() {
  const scrollController = useOptionChainTableScroll({
    contentWidth: getOptionChainContentWidth(callColumns.length),
    enabled: true,
    resetToken: '',
    viewportToken: '202609',
  });
  return (
    <div id="scroller" ref={scrollController.rootRef} className="h-[545px] overflow-y-auto">
      <OptionChainHeader
        callColumns={callColumns}
        scrollController={scrollController}
        sortDirection="asc"
        onToggleSort={() => {}}
      />
      <OptionChainTable
        callColumns={callColumns}
        scrollController={scrollController}
        source={chain}
        staticRows={model.staticRows}
        productUnd="M"
        productAlias="豆粕"
        activeExpiration="202609"
        sortDirection="asc"
        optionPricePrecision={1}
        optionMinimumPriceMove={0.5}
        underlyingPricePrecision={0}
        underlyingMinimumPriceMove={1}
        selectedLegKeySet={NO_LEGS}
        showUnderlyingExpiration={true}
        onToggleOptionLeg={() => {}}
        onToggleUnderlyingLeg={() => {}}
      />
    </div>
  );
}

const scroller = () => document.querySelector<HTMLElement>('#scroller') as HTMLElement;

const bench = {
  /** 500 changed quotes a second, in the batches in which the window gets them. */
  async scroll(milliseconds: number, speed: number) {
    const market = setInterval(move, 50, 25);
    const element = scroller();
    let step = speed;
    const times = await drawFrames(milliseconds, () => {
      const furthest = element.scrollHeight - element.clientHeight;
      if (element.scrollTop >= furthest - 1) step = -speed;
      if (element.scrollTop <= 0) step = speed;
      element.scrollBy(0, step);
    });
    clearInterval(market);
    return times;
  },

  /** How long the drawing of each frame takes, so many quotes having changed since the last one. */
  draw(frames: number, rowsInView: number, changes: number) {
    scroller().style.height = `${HEAD_HEIGHT + rowsInView * 32}px`;
    scroller().scrollTop = 32 * 20;
    return timeCallbacks(frames, () => move(changes));
  },
};
export type ChainBench = typeof bench;
Object.assign(window, { bench });

createRoot(document.getElementById('root')!).render(
  <CtpTradingContext value={createTradingCore()}>
    <Bench />
  </CtpTradingContext>,
);
