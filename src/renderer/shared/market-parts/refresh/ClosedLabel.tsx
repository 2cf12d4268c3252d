import { MoonStarIcon } from 'lucide-react';

/** Of what says that the market is closed. */
export const CLOSED_TONE = 'bg-muted text-muted-foreground';

export const ClosedLabel = () => (
  <>
    <MoonStarIcon aria-hidden="true" className="size-3.5 shrink-0" />
    休市
  </>
);
