import { memo, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { useThemeName } from '@/ui/theme-name';
import type { CombinationLegs } from '../../shared/trading/instruments/combination-legs';
import { readCombinationDisplayQuote } from '../../shared/trading/instruments/combination-quote';
import { useCtpMarketDataBus } from '../../shared/trading/provider/hooks';
import { type LadderSurface, openLadderSurface } from './ladder-surface';
import type { LadderClick } from './ladder-view';

interface Props {
  enabled: boolean;
  instrumentId: string;
  tick: number;
  productClass: string;
  legs: CombinationLegs | undefined;
  onClickAction: (click: LadderClick) => void;
}

/** The prices around the market, one step apart; a click on one places an order there. One for each instrument. */
export const LadderCanvas = memo(function LadderCanvas(props: Props) {
  const { enabled, instrumentId, tick, productClass, legs, onClickAction } = props;
  const bus = useCtpMarketDataBus();
  const themeName = useThemeName();
  const box = useRef<HTMLDivElement>(null);
  const canvas = useRef<HTMLCanvasElement>(null);
  const surface = useRef<LadderSurface>(undefined);

  const click = useEffectEvent(onClickAction);
  const readTerms = useEffectEvent(() => ({ tick, productClass }));
  useLayoutEffect(() => {
    if (!canvas.current || !box.current) return;
    const opened = openLadderSurface(canvas.current, box.current, readTerms(), (made) => click(made));
    surface.current = opened;
    return () => opened.dispose();
  }, []);
  useLayoutEffect(() => surface.current?.setTerms({ tick, productClass }), [tick, productClass]);
  useLayoutEffect(() => surface.current?.repaint(themeName === 'dark'), [themeName]);

  useEffect(() => {
    if (!enabled || !instrumentId) return;
    const update = () =>
      surface.current?.setMarket(readCombinationDisplayQuote(bus, instrumentId, legs, productClass));
    const watched = [instrumentId, ...(legs ? [legs.leg1InstrumentId, legs.leg2InstrumentId] : [])];
    const stops = watched.map((id) => bus.subscribeInstrument(id, update));
    update();
    return () => {
      for (const stop of stops) stop();
    };
  }, [bus, enabled, instrumentId, legs, productClass]);

  return (
    <div ref={box} className="relative size-full overflow-hidden">
      <canvas
        ref={canvas}
        aria-label={`${instrumentId} 价格阶梯`}
        className="absolute top-0 left-0 touch-none"
      />
    </div>
  );
});
