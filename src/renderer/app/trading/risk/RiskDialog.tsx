import { ShieldAlert } from 'lucide-react';
import { type MouseEvent, useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react';
import { formatContractPrice } from '@/ctp-trading/orders/price-tick';
import type { Order } from '@/ctp-trading/records/order';
import {
  AlertDialog,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from '@/ui/AlertDialog';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { isComposing } from '@/ui/composition';
import { DIALOGS } from '@/ui/dialogs';
import { aboveModals } from '@/ui/surface';
import { noteNewQuestion } from '../../../ground/window/unread-question';
import { describeOrder } from '../../../shared/order-tickets/ticket/describe-order';
import { findAmendOriginalOrder } from '../../../shared/order-tickets/ticket/replaced-order';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { PresentMarket } from './PresentMarket';
import type { RiskPrompt, RiskQueue } from './risk-queue';
import {
  CANCELLATION,
  riskDetailLines,
  riskInstrumentId,
  riskSummary,
  type SummaryEntry,
} from './risk-texts';

/** Asks whether an order may go out that carries the account over an order-count threshold, or may be refused. */
export function RiskDialog({ queue }: { queue: RiskQueue }) {
  const prompt = useSyncExternalStore(queue.subscribe, queue.getCurrent);
  return (
    <AlertDialog open={prompt !== undefined}>
      {prompt && (
        <RiskQuestion prompt={prompt} onAnswer={(confirmed) => queue.answer(prompt.requestId, confirmed)} />
      )}
    </AlertDialog>
  );
}

const Fact = ({ label, value, className }: SummaryEntry & { className?: string }) => (
  <div className={cn('min-w-0', className)}>
    <dt className="text-2xs text-muted-foreground">{label}</dt>
    <dd className="truncate text-sm font-semibold tabular-nums">{value}</dd>
  </div>
);

/** It may trade while the question stands. */
function CancelledOrder({ order }: { order: Order }) {
  const value = useCtpTradingState((state) =>
    describeOrder(findAmendOriginalOrder(order, state.orders) ?? order, state),
  );
  return <Fact label="委托" value={value} className="col-span-full" />;
}

interface RiskQuestionProps {
  prompt: RiskPrompt;
  onAnswer: (confirmed: boolean) => void;
}

function RiskQuestion({ prompt: { requestId, request }, onAnswer }: RiskQuestionProps) {
  const confirmButton = useRef<HTMLButtonElement>(null);
  const declineButton = useRef<HTMLButtonElement>(null);
  const details = riskDetailLines(request);
  const instrumentId = riskInstrumentId(request);
  const { direction, submission_source } = request.orderPayload;
  const instruments = useCtpTradingState((state) => state.instruments);
  const formatPrice = (price: number) => formatContractPrice(price, instrumentId, instruments);
  const action = direction === CANCELLATION ? '撤单' : submission_source === 'REPRICE' ? '改单' : '下单';

  // Each question starts with its own yes in focus, wherever the last one was answered, and waits to be read.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new question is what counts
  useEffect(() => {
    confirmButton.current?.focus();
    noteNewQuestion();
  }, [requestId]);

  const onKey = useEffectEvent((event: KeyboardEvent) => {
    if ((event.key !== 'Enter' && event.key !== 'Escape') || isComposing(event)) return;
    // Another question that has come up since is on top, and has the focus: the key is for that one.
    const asked = (event.target as Element).closest?.(DIALOGS);
    if (asked && !asked.contains(confirmButton.current)) return;
    event.preventDefault();
    event.stopPropagation();
    // A key that is held down answers what it was pressed for, and nothing after it. With Shift it sends tickets.
    if (event.repeat || (event.shiftKey && event.key === 'Enter')) return;
    onAnswer(event.key === 'Enter' && event.target !== declineButton.current);
  });
  // At the window, so that the keys count wherever the focus is and reach nothing else.
  useEffect(() => {
    const listening = new AbortController();
    window.addEventListener('keydown', (event) => onKey(event), { capture: true, signal: listening.signal });
    return () => listening.abort();
  }, []);

  /** The second click of a double click would fall on the next question. */
  const onClick = (confirmed: boolean) => (event: MouseEvent) => {
    if (event.detail <= 1) onAnswer(confirmed);
  };

  return (
    <AlertDialogContent
      className={cn(aboveModals, 'w-md')}
      overlayClassName={aboveModals}
      onOpenAutoFocus={(event) => {
        event.preventDefault();
        confirmButton.current?.focus();
      }}
    >
      <AlertDialogHeader className="flex items-start gap-3">
        <span className="flex size-9 shrink-0 items-center justify-center rounded-full bg-destructive-soft text-destructive">
          <ShieldAlert className="size-5" />
        </span>
        <span className="grid gap-1">
          <AlertDialogTitle className="text-destructive">
            {request.reason === 'market_closed' ? '非交易时段改单' : '委托次数阈值告警'}
          </AlertDialogTitle>
          <AlertDialogDescription className="wrap-anywhere">{request.message}</AlertDialogDescription>
        </span>
      </AlertDialogHeader>
      {details.length > 0 && (
        <ul className="grid gap-1 rounded-md border border-destructive/35 bg-destructive-soft px-3 py-2 text-xs wrap-anywhere tabular-nums">
          {details.map((line) => (
            <li key={line}>{line}</li>
          ))}
        </ul>
      )}
      <dl className="grid grid-cols-2 gap-x-4 gap-y-3 rounded-md bg-background px-3 py-2.5">
        <Fact label="合约" value={instrumentId || '-'} />
        {request.cancelled ? (
          <CancelledOrder order={request.cancelled} />
        ) : (
          riskSummary(request, formatPrice).map((entry) => <Fact key={entry.label} {...entry} />)
        )}
        {instrumentId && <PresentMarket instrumentId={instrumentId} formatPrice={formatPrice} />}
      </dl>
      <p className="text-sm">是否仍然继续{action}？</p>
      <AlertDialogFooter>
        <Button ref={declineButton} variant="outline" size="sm" onClick={onClick(false)}>
          取消
        </Button>
        <Button ref={confirmButton} variant="destructive" size="sm" onClick={onClick(true)}>
          继续{action}
        </Button>
      </AlertDialogFooter>
    </AlertDialogContent>
  );
}
