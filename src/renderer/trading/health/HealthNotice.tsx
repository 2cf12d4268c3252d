import { TriangleAlert } from 'lucide-react';
import type { SessionRecords } from '@/ctp-trading/records/session-health';
import { useIsOutdated, useSessionHealth } from '../provider/hooks';
import { healthTexts, outdatedText } from './health-texts';

/** Everything that is wrong with the trading session, for the place that shows its state. */
export function HealthNotice() {
  return healthTexts(useSessionHealth()).map((text) => <Notice key={text} text={text} />);
}

/** Stands above a table of these records while they may be old; the rows stay. */
export function OutdatedNotice({ records }: { records: SessionRecords }) {
  return useIsOutdated(records) && <Notice text={outdatedText([records])} />;
}

function Notice({ text }: { text: string }) {
  return (
    <p role="status" className="flex items-center gap-1.5 text-xs text-warning">
      <TriangleAlert aria-hidden="true" className="size-3.5 shrink-0" />
      {text}
    </p>
  );
}
