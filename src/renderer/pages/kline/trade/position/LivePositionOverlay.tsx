import { type RefObject, useEffect, useState, useSyncExternalStore } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import { useSteadyHandler } from '@/ui/use-latest';
import { setLabelRoom } from '../../../../shared/candles/chart/chart-viewport';
import { bandY } from '../price-scale';
import type { TradeView } from '../use-trade-view';
import { PositionLabel } from './PositionLabel';
import { ProtectButtons } from './ProtectButtons';
import { ProtectionLine, ProtectionShade } from './ProtectionLine';
import type { ProtectKind } from './protection';
import { useProtectDrag } from './use-protect-drag';

/** For a profit of five digits, and a little air. */
const LABEL_ROOM = 136;

export interface PositionDesk {
  /** Opens the ticket that closes the position. */
  readonly onClose: () => void;
  /** Opens the ticket or the stop order that protects it; yields false when it did not. */
  readonly onProtect: (kind: ProtectKind, price: number) => boolean;
  /** What `onProtect` has opened is still open. */
  readonly isProtectOpen: boolean;
  /** Why neither can be done; undefined when both can. */
  readonly refusal: string | undefined;
}

interface Props {
  chart: ChartImp;
  surface: RefObject<HTMLElement | null>;
  view: TradeView;
  priceStep: number;
  desk: PositionDesk;
}

/** The position of the chart's instrument at the latest price, with what protects and what ends it. */
export function LivePositionOverlay({ chart, surface, view, priceStep, desk }: Props) {
  const { refusal } = desk;
  const scale = useSyncExternalStore(view.scale.subscribe, view.scale.getSnapshot);
  const labelScale = useSyncExternalStore(view.labelScale.subscribe, view.labelScale.getSnapshot);
  const live = useSyncExternalStore(view.position.subscribe, view.position.getSnapshot);
  const [isPointed, setPointed] = useState(false);
  const [hovered, setHovered] = useState<ProtectKind>();
  const y = bandY(labelScale, live?.labelPrice);
  const position = y === undefined ? null : live;
  const { shown, active, press } = useProtectDrag({
    chart,
    surface,
    priceStep,
    position,
    isTicketOpen: desk.isProtectOpen,
    onProtect: refusal === undefined ? desk.onProtect : undefined,
  });
  const onPress = useSteadyHandler(press);
  const isShown = position !== null;
  useEffect(() => setLabelRoom(chart, isShown ? LABEL_ROOM : 0), [chart, isShown]);
  useEffect(() => {
    if (isShown) return;
    // Nobody tells that the pointer has left a label that is gone.
    setPointed(false);
    setHovered(undefined);
  }, [isShown]);
  if (!scale || !position || y === undefined) return null;
  const { netPosition } = position;
  const isFree = refusal === undefined && !active;
  return (
    <>
      <ProtectionShade
        scale={scale}
        y={y}
        netPosition={netPosition}
        shown={shown}
        hovered={isFree ? hovered : undefined}
      />
      <PositionLabel y={y} position={position} refusal={refusal} onClose={desk.onClose} onPoint={setPointed}>
        <ProtectButtons
          netPosition={netPosition}
          active={active}
          isPointed={isPointed}
          disabledReason={refusal}
          onHover={setHovered}
          onPress={onPress}
        />
      </PositionLabel>
      {shown && (
        <ProtectionLine scale={scale} netPosition={netPosition} priceStep={priceStep} protection={shown} />
      )}
    </>
  );
}
