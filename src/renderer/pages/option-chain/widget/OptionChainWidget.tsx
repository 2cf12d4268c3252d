import { useMemo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { WidgetSkeleton } from '../../../ground/desk/catalogue/WidgetSkeleton';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import {
  resolveExpandedExpiration,
  toggleOptionChainExpiration,
} from '../../../shared/option-chain-parts/columns/expiration-sections';
import { resolveOptionChainVisibleColumns } from '../../../shared/option-chain-parts/columns/option-chain-columns';
import { LiveOptionStrategyOrderTicket } from '../../../shared/option-chain-parts/legs/LiveOptionStrategyOrderTicket';
import { MonthContent } from '../../../shared/option-chain-parts/month/MonthContent';
import { OptionChainEmpty } from '../../../shared/option-chain-parts/month/OptionChainEmpty';
import { getOptionChainContentWidth } from '../../../shared/option-chain-parts/table/geometry';
import { HorizontalSlider } from '../../../shared/option-chain-parts/table/HorizontalSlider';
import { OptionChainHeader } from '../../../shared/option-chain-parts/table/OptionChainHeader';
import { useOptionChainTableScroll } from '../../../shared/option-chain-parts/table/use-option-chain-table-scroll';
import { NoProduct } from '../../../shared/products/link/NoProduct';
import {
  useWorkspaceProductSelection,
  type WorkspaceProductSelection,
} from '../../../shared/products/link/use-workspace-product-selection';
import { useTradedMonth } from '../use-traded-month';
import { OptionChainExpirationSection } from './ExpirationSection';
import { useChainConfig } from './use-chain-config';
import { useExpandedMonth } from './use-expanded-month';
import { useOptionChainSections } from './use-option-chain-sections';

/** All months of a product; the open one shows its options with live prices, each of which is a button. */
export function OptionChainWidget(props: WidgetBodyProps) {
  const product = useWorkspaceProductSelection(props.instrumentLink, props.widgetId);
  const { activeProfile: profile, isLoading } = product;
  if (isLoading && !profile) return <WidgetSkeleton type="optionChain" />;
  if (!profile) {
    return (
      <NoProduct>
        <OptionChainEmpty title="请选择标的" description="选择一个期权品种后查看 T型报价。" />
      </NoProduct>
    );
  }
  if (profile.availableExpirations.length === 0) {
    return <OptionChainEmpty title="暂无到期月" description="该标的暂时没有可用的期权到期月。" />;
  }
  // Another product begins anew: no month open, nothing picked.
  return <ProductChain key={profile.productUnd} {...props} product={product} profile={profile} />;
}

interface ProductChainProps extends WidgetBodyProps {
  product: WorkspaceProductSelection;
  profile: ProductProfile;
}

function ProductChain({ product, profile, ...props }: ProductChainProps) {
  const { config, widgetId } = props;
  const { activeExpiration, setProductSelection } = product;
  const { productUnd } = profile;
  const [expanded, expand] = useExpandedMonth(widgetId, productUnd);
  const expandedExpiration = resolveExpandedExpiration(profile, expanded);
  const expiration = expandedExpiration ?? activeExpiration;
  const { sortDirection, toggleSort } = useChainConfig(props, activeExpiration);
  const sections = useOptionChainSections(profile, expandedExpiration);

  const { runtime, legs, selectInstrument } = useTradedMonth(props, {
    productUnd,
    activeProfile: profile,
    activeExpiration: expiration,
  });

  const callColumns = useMemo(
    () => resolveOptionChainVisibleColumns(config, { includePosition: true }),
    [config],
  );
  const scrollController = useOptionChainTableScroll({
    contentWidth: getOptionChainContentWidth(callColumns.length),
    enabled: true,
    resetToken: [productUnd, sortDirection, expandedExpiration].join('|'),
    viewportToken: expandedExpiration,
  });

  const toggleMonth = (requested: string) => {
    const next = toggleOptionChainExpiration(expandedExpiration, requested);
    expand(next);
    if (next) setProductSelection(profile, next);
  };
  return (
    <div className="flex size-full flex-col bg-card">
      <div ref={scrollController.rootRef} className="min-h-0 flex-1 overflow-x-hidden overflow-y-auto">
        <OptionChainHeader
          callColumns={callColumns}
          onToggleSort={toggleSort}
          scrollController={scrollController}
          sortDirection={sortDirection}
        />
        {sections.map((section) => (
          <OptionChainExpirationSection
            key={section.expiration}
            section={section}
            widgetId={widgetId}
            onToggle={() => toggleMonth(section.expiration)}
          >
            {section.isExpanded && (
              <MonthContent
                profile={profile}
                expiration={expiration}
                runtime={runtime}
                legs={legs}
                callColumns={callColumns}
                sortDirection={sortDirection}
                scrollController={scrollController}
                onSelectInstrument={selectInstrument}
              />
            )}
          </OptionChainExpirationSection>
        ))}
      </div>
      <LiveOptionStrategyOrderTicket
        widgetId={widgetId}
        profile={profile}
        expiration={expiration}
        source={runtime.source}
      />
      {expandedExpiration && (
        <div className="shrink-0 border-t px-3 py-1">
          <HorizontalSlider
            key={expandedExpiration}
            ref={scrollController.sliderRef}
            maxOffsetX={scrollController.maxOffsetX}
            onChange={scrollController.setOffsetX}
          />
        </div>
      )}
    </div>
  );
}
