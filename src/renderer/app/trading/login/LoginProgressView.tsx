import NumberFlow from '@number-flow/react';
import { CheckIcon } from 'lucide-react';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { cn } from '@/ui/cn';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { useInstrumentQueryEta, withoutInstrumentCount } from './instrument-query-eta';
import { PHASE_LABELS, useLoginProgress } from './login-progress';
import type { CtpLoginStatus } from './login-status';

type StepStatus = 'done' | 'active' | 'pending';

const selectIsReadingContracts = ({ initializationQuery }: TradingState) =>
  initializationQuery === 'query.instrument';

/** Takes the place of the form while a login runs. */
export function LoginProgressView({ status }: { status: CtpLoginStatus }) {
  const { progress, stage } = useLoginProgress(status.stage);
  const { statusLabel, progressLabel, etaLabel } = useInstrumentQueryEta(
    status.message,
    useCtpTradingState(selectIsReadingContracts),
  );
  const stepStatus = (index: number): StepStatus =>
    index < stage.phase ? 'done' : index === stage.phase ? 'active' : 'pending';

  return (
    <div
      aria-live="polite"
      aria-busy={status.isLoading}
      className="flex min-h-80 flex-col items-center justify-center gap-6 py-6"
    >
      <div className="flex items-baseline font-semibold tabular-nums">
        <NumberFlow value={progress} format={{ useGrouping: false }} className="text-6xl tracking-tight" />
        <span className="ml-1 text-xl text-muted-foreground">%</span>
      </div>
      <div className="grid min-h-11 content-start justify-items-center gap-1 text-center">
        <p key={withoutInstrumentCount(status.message)} className="animate-fade-in text-sm">
          {statusLabel}
          {progressLabel && <span className="text-muted-foreground tabular-nums">（{progressLabel}）</span>}
        </p>
        {etaLabel && (
          <p className="text-xs text-muted-foreground">
            {etaLabel}
            <LoadingEllipsis />
          </p>
        )}
      </div>
      <div className="h-0.5 w-full overflow-hidden rounded-full bg-secondary">
        <div
          className="h-full rounded-full bg-primary transition-[width] duration-500 ease-out"
          style={{ width: `${progress}%` }}
        />
      </div>
      <ol className="grid w-full grid-cols-3">
        {PHASE_LABELS.map((label, index) => (
          <StepItem key={label} label={label} status={stepStatus(index)} index={index} />
        ))}
      </ol>
    </div>
  );
}

function StepItem({ label, status, index }: { label: string; status: StepStatus; index: number }) {
  return (
    <li
      aria-current={status === 'active' ? 'step' : undefined}
      className={cn(
        'flex animate-digit-in items-center justify-center gap-2 text-xs [animation-fill-mode:backwards]',
        status === 'pending' ? 'text-muted-foreground' : 'text-foreground',
        status === 'active' && 'font-semibold',
      )}
      style={{ animationDelay: `${index * 80}ms` }}
    >
      <span className="flex size-4 items-center justify-center">
        {status === 'done' && <CheckIcon className="size-3.5 stroke-3 text-primary-ink" />}
        {status === 'active' && (
          <span className="size-2 animate-pulse rounded-full bg-primary motion-reduce:animate-none" />
        )}
        {status === 'pending' && <span className="size-1.5 rounded-full bg-input" />}
      </span>
      {label}
    </li>
  );
}

const DOTS = [0, 1, 2];

function LoadingEllipsis() {
  return (
    <span aria-hidden="true" className="ml-0.5 inline-flex gap-px">
      {DOTS.map((dot) => (
        <span
          key={dot}
          className="animate-[pulse_1.2s_ease-in-out_infinite] motion-reduce:animate-none"
          style={{ animationDelay: `${dot * 0.18}s` }}
        >
          .
        </span>
      ))}
    </span>
  );
}
