import { Share2Icon } from 'lucide-react';
import { type ReactNode, useRef, useState } from 'react';
import { ShinyButton } from '@/components/decorative/ShinyButton';
import { Dialog, DialogContent, DialogTitle } from '@/ui/Dialog';
import type { VolatilityChart } from '../smile/smile-charts';
import { VolatilityShareDialog, type VolatilityShareDialogProps } from '../smile-share/VolatilityShareDialog';
import type { OptionSeriesRef } from './open-interest-click';
import { type CanvasHandle, VolatilityChartCanvas } from './VolatilityChartCanvas';
import { VolatilityChartHeader } from './VolatilityChartHeader';

interface Props {
  onClose: () => void;
  chart: VolatilityChart;
  productOpt: string;
  productUnd: string;
  title: string;
  productHref?: string;
  priceDecimals?: number;
  onOptionSelect?: (option: OptionSeriesRef) => void;
  /** In place of the common dialog. */
  renderShareDialog?: (props: VolatilityShareDialogProps) => ReactNode;
}

const renderCommonDialog = (props: VolatilityShareDialogProps) => <VolatilityShareDialog {...props} />;

/** The large view of a smile, from which it can be shared. */
export function VolatilityChartExpanded({
  onClose,
  chart,
  title,
  renderShareDialog = renderCommonDialog,
  ...props
}: Props) {
  const { productOpt, productUnd, productHref } = props;
  const canvas = useRef<CanvasHandle>(null);
  const [shared, setShared] = useState<{ chartImageUrl?: string } | null>(null);
  const { options, ...figures } = chart;
  return (
    <Dialog open onOpenChange={(open) => !open && onClose()}>
      <DialogContent aria-describedby={undefined} className="max-w-[min(90%,1200px)] gap-2">
        <div className="flex items-center gap-3 pr-8">
          <DialogTitle className="min-w-0 truncate">{title}</DialogTitle>
          <ShinyButton
            aria-label="分享"
            className="h-7 shrink-0 text-xs"
            onClick={() => setShared({ chartImageUrl: canvas.current?.captureShareImage() })}
          >
            <Share2Icon className="size-3.5" aria-hidden="true" />
            分享
          </ShinyButton>
        </div>
        <VolatilityChartHeader
          {...figures}
          productUnd={productUnd}
          productHref={productHref}
          priceDecimals={props.priceDecimals}
        />
        <div className="h-[calc(var(--window-height)*0.4)] lg:h-[calc(var(--window-height)*0.5)]">
          <VolatilityChartCanvas
            ref={canvas}
            options={options}
            optionContext={{ product: productOpt, expiry: chart.currentExpiry }}
            onOptionSelect={props.onOptionSelect}
          />
        </div>
        {shared &&
          renderShareDialog({
            ...shared,
            chart,
            title,
            productOpt,
            productUnd,
            productHref,
            priceDecimals: props.priceDecimals,
            onClose: () => setShared(null),
          })}
      </DialogContent>
    </Dialog>
  );
}
