import { ChartAreaIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { CornerBadge } from '@/components/decorative/CornerBadge';
import { PillTabs } from '@/components/navigation/PillTabs';
import type { OptionSeriesWithUnderlying } from '@/http/charts/option-series';
import type { TimeRange } from '@/shared-core/calendar/query-windows';
import {
  buildOptionSeriesTitle,
  buildUnderlyingSeriesTitle,
  isEtfProduct,
  type ProductProfile,
} from '@/shared-core/products/product-profile';
import { VolatilityIcon } from '../../../ground/icons/feature-icons';
import { OptionSeriesContent } from '../series/OptionSeriesContent';
import type { PriceShape } from '../series/series-description';
import { UnderlyingSeriesContent } from '../series/UnderlyingSeriesContent';
import type { OptionSeriesRef } from '../smile-card/open-interest-click';
import { OptionSmile } from './OptionSmile';
import { useOptionSmile } from './use-option-smile';

const HEIGHT = 'h-[calc(var(--window-height)*0.3)] lg:h-[calc(var(--window-height)*0.5)]';

const RIGHT_PANELS = [
  { key: 'underlying', label: '标的分时', icon: <ChartAreaIcon /> },
  {
    key: 'volatility',
    label: (
      <CornerBadge label="NEW" offsetX={18} offsetY={-2}>
        波动率曲线
      </CornerBadge>
    ),
    icon: <VolatilityIcon size={14} />,
  },
] as const;

export type RightPanel = (typeof RIGHT_PANELS)[number]['key'];

interface Props {
  option: OptionSeriesRef;
  profile: ProductProfile;
  data: OptionSeriesWithUnderlying;
  priceShape: PriceShape;
  timeRange: TimeRange;
  rightPanel: RightPanel;
  onRightPanelChange: (panel: RightPanel) => void;
}

export function TimeSeriesPanels({ option, profile, data, rightPanel, onRightPanelChange, ...view }: Props) {
  const { exp, right, strike } = option;
  const { productAlias, optionPricePrecision, underlyingPricePrecision } = profile;
  // Loaded before it is looked at.
  const smile = useOptionSmile(option, profile);
  const shared = { ...view, className: HEIGHT, syncGroupId: [option.product, exp, right, strike].join('-') };
  return (
    <div className="grid gap-4 lg:grid-cols-2">
      <Panel title={buildOptionSeriesTitle({ exp, productAlias, right, strike })}>
        <OptionSeriesContent
          {...shared}
          data={data.alignedPrice}
          ivData={data.alignedIv}
          priceDecimals={optionPricePrecision}
        />
      </Panel>
      <Panel
        title={buildUnderlyingSeriesTitle({ exp, productAlias })}
        tabs={
          <PillTabs
            items={RIGHT_PANELS}
            activeKey={rightPanel}
            onChange={onRightPanelChange}
            layoutId="time-series-right-panel-mode"
          />
        }
      >
        {rightPanel === 'underlying' ? (
          <UnderlyingSeriesContent
            {...shared}
            data={data.alignedUnderlying}
            atmvData={data.alignedAtmv}
            hideOpenInterest={isEtfProduct(productAlias)}
            priceDecimals={underlyingPricePrecision}
          />
        ) : (
          <OptionSmile smile={smile} profile={profile} className={HEIGHT} />
        )}
      </Panel>
    </div>
  );
}

const Panel = ({ title, tabs, children }: { title: string; tabs?: ReactNode; children: ReactNode }) => (
  <section className="flex min-w-0 flex-col gap-2">
    <div className="flex h-7 items-center justify-between gap-3">
      <h3 className="truncate text-sm font-semibold tabular-nums">{title}</h3>
      {tabs}
    </div>
    {children}
  </section>
);
