import { useEffect, useRef, useState } from 'react';
import { countWatchedStops } from '@/ctp-trading/orders/count-watched-stops';
import type { Settlement } from '@/ctp-trading/records/session';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/ui/Dialog';
import { aboveModals } from '@/ui/surface';
import { useCtpTradingState } from '../provider/hooks';
import { useHeldValue } from '../use-held-value';

interface SettlementConfirmDialogProps {
  open: boolean;
  content: string;
  loading?: boolean;
  /** It has come up by itself: a press of Escape was meant for something else, and would log the account out. */
  ignoresEscape?: boolean;
  onConfirm: () => void;
  onCancel: () => void;
}

/** Statements are tables of text, made for letters half as wide as Chinese characters. */
export const STATEMENT_FONT = '"Sarasa Mono SC", "Noto Sans Mono CJK SC", NSimSun, SimSun, monospace';

/** The broker's statement of the last day, which has to be confirmed before trading. */
export function SettlementConfirmDialog({
  open,
  content,
  loading = false,
  ignoresEscape = false,
  onConfirm,
  onCancel,
}: SettlementConfirmDialogProps) {
  const statement = useRef<HTMLPreElement>(null);
  const unwatchedStops = useCtpTradingState(countWatchedStops);
  const [isWaiting, awaitAnswer] = useAnswer();
  const shown = useHeldValue({ content, loading }, !open);
  const isAnswered = !open || isWaiting;
  /** The second half of a double click would answer nothing any more, and be refused. */
  const answer = (give: () => void) => {
    if (isAnswered) return;
    awaitAnswer();
    give();
  };
  return (
    <Dialog open={open} onOpenChange={(next) => !next && answer(onCancel)}>
      <DialogContent
        overlayClassName={aboveModals}
        className={cn(
          aboveModals,
          'h-[min(86%,960px)] w-[min(92%,1680px)] max-w-none grid-rows-[auto_minmax(0,1fr)_auto]',
        )}
        onInteractOutside={(event) => event.preventDefault()}
        onEscapeKeyDown={(event) => ignoresEscape && event.preventDefault()}
        onOpenAutoFocus={(event) => {
          // Read first: the keys scroll, and Enter decides nothing yet.
          event.preventDefault();
          statement.current?.focus();
        }}
      >
        <DialogHeader>
          <DialogTitle>结算单确认</DialogTitle>
          <DialogDescription>请仔细阅读结算单内容，确认无误后点击"确认"按钮继续</DialogDescription>
          {unwatchedStops > 0 && (
            <p className="text-xs font-medium text-warning">
              结算单未确认，{unwatchedStops} 个条件单暂不监控
            </p>
          )}
        </DialogHeader>
        <pre
          ref={statement}
          // biome-ignore lint/a11y/noNoninteractiveTabindex: the keys scroll it
          tabIndex={0}
          className="overflow-auto rounded-md border bg-background p-3 text-sm outline-hidden"
          style={{ fontFamily: STATEMENT_FONT }}
        >
          {shown.content || (
            <span className="text-muted-foreground">{shown.loading ? '加载中...' : '结算单内容为空'}</span>
          )}
        </pre>
        <DialogFooter>
          <Button variant="outline" size="sm" disabled={isAnswered} onClick={() => answer(onCancel)}>
            取消
          </Button>
          <Button size="sm" disabled={isAnswered} onClick={() => answer(onConfirm)}>
            确认
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}

/** What the user has said may be lost: after this long he can say it again. */
const ANSWER_MS = 5000;

/** Whether what he has said is still without an answer: that changes the settlement, unless a cancel is refused. */
function useAnswer(): [boolean, () => void] {
  const settlement = useCtpTradingState((state) => state.settlement);
  const [asked, setAsked] = useState<Settlement>();
  useEffect(() => {
    if (!asked) return;
    const timer = setTimeout(() => setAsked(undefined), ANSWER_MS);
    return () => clearTimeout(timer);
  }, [asked]);
  return [asked === settlement, () => setAsked(settlement)];
}
