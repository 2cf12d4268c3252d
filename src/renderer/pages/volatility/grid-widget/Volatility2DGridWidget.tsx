import { useMemo } from 'react';
import { WidgetNotice } from '../../../ground/desk/catalogue/WidgetNotice';
import { WidgetSkeleton } from '../../../ground/desk/catalogue/WidgetSkeleton';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { buildTermStructureBundle } from '../../../shared/market-parts/term-structure/term-bundle';
import { VolatilityShell, type VolatilityShellContext } from '../widget/VolatilityShell';
import { ExpiryCard } from './ExpiryCard';
import { TermStructureBlock } from './TermStructureBlock';
import { useExpirationChoice } from './use-expiration-choice';

/**
 * In a wide widget the cards stand side by side, else one below the other. Where it is low, what stands around the
 * curves gives way to them; where it is lower still, the months' figures say more than curves.
 */
const STRIP =
  'flex size-full flex-col gap-2 overflow-x-hidden overflow-y-scroll p-2 [@container(max-height:4rem)]:p-0.5 ' +
  '[@container(min-aspect-ratio:7/5)]:flex-row [@container(min-aspect-ratio:7/5)]:overflow-x-scroll [@container(min-aspect-ratio:7/5)]:overflow-y-auto';
const CARD =
  'relative aspect-3/2 w-full shrink-0 cursor-pointer rounded-md [@container(max-height:5.5rem)]:[&_canvas]:hidden ' +
  '[@container(max-height:3rem)]:[&_header]:pt-0 [@container(max-height:3rem)]:[&_header_p]:hidden ' +
  '[@container(min-aspect-ratio:7/5)]:h-full [@container(min-aspect-ratio:7/5)]:min-w-52 [@container(min-aspect-ratio:7/5)]:w-auto';
const TERMS =
  'flex aspect-3/2 min-h-56 w-full shrink-0 flex-col gap-1 rounded-md border bg-card p-2 shadow-raised ' +
  '[@container(min-aspect-ratio:7/5)]:aspect-auto [@container(min-aspect-ratio:7/5)]:h-full [@container(min-aspect-ratio:7/5)]:min-h-0 [@container(min-aspect-ratio:7/5)]:w-90 [@container(min-aspect-ratio:7/5)]:max-w-full ' +
  '[@container(min-aspect-ratio:7/5)_and_(max-height:5rem)]:hidden';

/** All smiles of a product, and how they change from month to month. */
export const Volatility2DGridWidget = (props: WidgetBodyProps) => (
  <VolatilityShell
    {...props}
    marksMonth
    includeTermStructure
    loadingFallback={<WidgetSkeleton type="volatility2dGrid" />}
  >
    {(context) => <Volatility2DGridContent {...props} {...context} />}
  </VolatilityShell>
);

function Volatility2DGridContent(props: WidgetBodyProps & VolatilityShellContext) {
  const { simpleCharts, termStructureInput: input, activeExpiration, productOpt, productUnd } = props;
  const expirations = props.activeProfile?.availableExpirations;
  const termStructure = useMemo(
    () =>
      input &&
      buildTermStructureBundle(input.volatilityData, input.futureData, activeExpiration, expirations),
    [input, activeExpiration, expirations],
  );
  const select = useExpirationChoice(props, props);
  if (simpleCharts.length === 0) return <WidgetNotice>暂无可展示的波动率图表</WidgetNotice>;
  return (
    <div className="size-full [container-type:size]">
      <div className={STRIP}>
        <TermStructureBlock key={productUnd} {...props} termStructure={termStructure} className={TERMS} />
        {simpleCharts.map((chart) => (
          <ExpiryCard
            key={chart.currentExpiry}
            chart={chart}
            productOpt={productOpt}
            productUnd={productUnd}
            priceDecimals={props.strikeDecimals}
            isActive={chart.currentExpiry === activeExpiration}
            onSelect={select}
            className={CARD}
          />
        ))}
      </div>
    </div>
  );
}
