import { TriangleAlert } from 'lucide-react';
import type { SessionRecords } from '@/ctp-trading/records/session-health';
import { cn } from '@/ui/cn';
import { useIsOutdated, useSessionHealth } from '../provider/hooks';
import { healthTexts, outdatedText } from './health-texts';

/** Everything that is wrong with the trading session, for the place that shows its state. */
export function HealthNotice() {
  return healthTexts(useSessionHealth()).map((text) => <Notice key={text} text={text} />);
}

interface OutdatedNoticeProps {
  records: SessionRecords;
  className?: string;
}

/** Stands above these records while they may be old; they stay on the screen. */
export function OutdatedNotice({ records, className }: OutdatedNoticeProps) {
  return useIsOutdated(records) && <Notice text={outdatedText([records])} className={className} />;
}

function Notice({ text, className }: { text: string; className?: string | undefined }) {
  return (
    <p role="status" className={cn('flex items-center gap-1.5 text-xs text-warning', className)}>
      <TriangleAlert aria-hidden="true" className="size-3.5 shrink-0" />
      {text}
    </p>
  );
}
