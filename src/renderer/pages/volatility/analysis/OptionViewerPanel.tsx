/*
 * Draws one section for each entry of TERM_KINDS, all fed from the same term structure bundle and
 * told apart by their kind. Selecting a month in any section opens the one future day dialog,
 * which is drawn after them. The sections stand in a column, side by side in a wider container,
 * and in a column again in the widest.
 */
import { NEAR_VIEW } from '@/components/charts/near-view-task';
import { ActionTip } from '@/components/values/ActionTip';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { TooltipContents } from '../../../ground/shortcuts/help-texts';
import { useFutureDayDialog } from '../../../shared/market-parts/future-day/use-future-day-dialog';
import { TermStructureContent } from '../../../shared/market-parts/term-structure/TermStructureContent';
import { TERM_KINDS } from '../../../shared/market-parts/term-structure/TermStructurePanel';
import type { TermStructureBundle } from '../../../shared/market-parts/term-structure/term-bundle';

/**
 * Looked up by the keys of TERM_KINDS, so a kind added there needs its help text here.
 */
const TIPS = {
  future: TooltipContents.future_ts,
  atmv: TooltipContents.atmv_ts,
  skew: TooltipContents.skew_ts,
} as const;

/**
 * All but the profile is passed on as it is: a field added to the bundle reaches
 * TermStructureContent without a change here.
 */
interface Props extends TermStructureBundle {
  profile: ProductProfile;
}

/** Prices, volatilities at the money and skews from month to month: beside the smiles, or above them. */
export function OptionViewerPanel({ profile, ...bundle }: Props) {
  const day = useFutureDayDialog(profile);
  return (
    <div className="grid gap-2.5 @2xl:grid-cols-3 @3xl:flex @3xl:min-h-full @3xl:flex-col">
      {TERM_KINDS.map(({ key, label }) => (
        <section
          key={key}
          aria-label={label}
          className="flex min-w-0 flex-1 flex-col gap-1 rounded-md border bg-card p-2"
        >
          <h2 className="font-medium">
            <ActionTip trigger={label} content={TIPS[key]} triggerMode="icon" side="right" />
          </h2>
          <TermStructureContent
            {...bundle}
            kind={key}
            priceDecimals={profile.underlyingPricePrecision}
            onMonthSelect={day.open}
            drawWithin={NEAR_VIEW}
          />
        </section>
      ))}
      {day.dialog}
    </div>
  );
}
