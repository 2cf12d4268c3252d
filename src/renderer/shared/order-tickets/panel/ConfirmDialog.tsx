import { type ReactNode, useRef, useState } from 'react';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { Spinner } from '@/ui/Spinner';
import {
  type TradingDialogScope,
  useExclusiveTradingDialog,
} from '../../../ground/desk/tabs/use-exclusive-trading-dialog';
import { useCtpTradingSessionView } from '../../trading/provider/hooks';
import { useNoteAnswer } from '../questions/open-questions';
import { useDoubleClickGuard } from './use-double-click-guard';
import { useOwnClose } from './use-own-close';

interface Props {
  /** Other trading dialogs of the tab close this one, and it closes them. */
  scope: TradingDialogScope;
  title: string;
  children: ReactNode;
  confirmLabel: string;
  isDisabled?: boolean;
  /** What is confirmed ends nothing. */
  isHarmless?: boolean;
  /** The dialog closes when this is done, unless it yields false. */
  onConfirm: () => unknown;
  onClose: () => void;
}

/**
 * Asks before something is sent that cannot be taken back. The Enter key confirms. While the session is interrupted the
 * question stands back: what is said of that, and the ways out, lie below any dialog.
 */
export function ConfirmDialog(props: Props) {
  const { scope, title, children, confirmLabel, isDisabled = false, isHarmless, onConfirm, onClose } = props;
  const [isRunning, setRunning] = useState(false);
  const confirmButton = useRef<HTMLButtonElement>(null);
  const guardClick = useDoubleClickGuard();
  const { phase } = useCtpTradingSessionView();
  useExclusiveTradingDialog(scope, true, onClose);
  const closeOwn = useOwnClose(onClose);
  const noteAnswer = useNoteAnswer();

  const confirm = async () => {
    setRunning(true);
    noteAnswer(true);
    let isDone: unknown;
    try {
      isDone = await onConfirm();
    } finally {
      setRunning(false);
      if (isDone !== false) closeOwn();
      else noteAnswer(false);
    }
  };
  return (
    <Dialog open={phase === 'ready'} onOpenChange={(isOpen) => !isOpen && onClose()}>
      <DialogContent
        className="w-88"
        showCloseButton={false}
        aria-describedby={undefined}
        onClickCapture={guardClick}
        onOpenAutoFocus={(event) => {
          event.preventDefault();
          confirmButton.current?.focus();
        }}
      >
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
        </DialogHeader>
        <div className="text-xs leading-relaxed">{children}</div>
        <DialogFooter>
          <Button variant="secondary" size="sm" onClick={onClose}>
            取消
          </Button>
          <Button
            ref={confirmButton}
            variant={isHarmless ? 'default' : 'destructive'}
            size="sm"
            disabled={isRunning || isDisabled}
            onClick={() => void confirm()}
          >
            {isRunning && <Spinner size="sm" />}
            {confirmLabel}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}
