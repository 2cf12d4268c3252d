import { type PointerEvent, type RefObject, useEffect, useEffectEvent, useState } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import { useLatest } from '@/ui/use-latest';
import { usePriceDrag } from '../price-drag';
import { tradablePriceAt } from '../price-scale';
import type { LivePosition } from '../use-trade-view';
import { clampChartPositionProtectPrice, type ProtectKind } from './protection';

export interface Protection {
  readonly kind: ProtectKind;
  readonly price: number;
}

interface Protecting {
  readonly chart: ChartImp;
  readonly surface: RefObject<HTMLElement | null>;
  readonly priceStep: number;
  /** Null while its label is not in sight. */
  readonly position: Pick<LivePosition, 'netPosition' | 'price'> | null;
  /** Opens the ticket for it; yields false when it did not. */
  readonly onProtect: ((kind: ProtectKind, price: number) => boolean) | undefined;
  /** That ticket is still open. */
  readonly isTicketOpen: boolean;
}

/** Pulls a price for taking profit or stopping a loss out of the position's label. */
export function useProtectDrag(protecting: Protecting) {
  const { chart, surface, priceStep, position, onProtect, isTicketOpen } = protecting;
  const [dragged, setDragged] = useState<{ kind: ProtectKind; price?: number } | null>(null);
  const [committed, setCommitted] = useState<Protection | null>(null);
  const drag = usePriceDrag();

  const latestOnProtect = useLatest(onProtect);
  const end = useEffectEvent(() => {
    drag.stop();
    setDragged(null);
  });
  // What protects bought lots would open a position against sold ones.
  const side = Math.sign(position?.netPosition ?? 0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a position that is gone or turned ends the drag
  useEffect(() => end(), [side]);

  const shown: Protection | null =
    dragged?.price !== undefined
      ? { kind: dragged.kind, price: dragged.price }
      : isTicketOpen
        ? committed
        : null;
  return {
    shown,
    active: dragged?.kind,
    press(event: PointerEvent, kind: ProtectKind): void {
      if (!position || !onProtect || !(priceStep > 0)) return;
      // The position's price goes on; what counts is the side on which the drag began.
      const { netPosition, price: basePrice } = position;
      let price: number | undefined;
      const isTaken = drag.start(event, surface.current, {
        onMove(y) {
          const pointed = tradablePriceAt(chart, y, priceStep);
          const kept =
            pointed && clampChartPositionProtectPrice(kind, netPosition, basePrice, pointed, priceStep);
          if (!kept) return;
          price = kept;
          setDragged({ kind, price });
        },
        onRelease() {
          setDragged(null);
          if (price !== undefined && latestOnProtect.current?.(kind, price)) setCommitted({ kind, price });
        },
        onCancel: () => setDragged(null),
      });
      if (isTaken) setDragged({ kind });
    },
  };
}
