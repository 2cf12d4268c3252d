import { Button } from '@/ui/Button';
import { Kbd, KbdGroup } from '@/ui/Kbd';
import { Spinner } from '@/ui/Spinner';
import { getKeyboardShortcutKeys, KEYBOARD_SHORTCUTS } from '../../../ground/shortcuts/keyboard-shortcuts';
import { describeTicket } from '../ticket/ticket-summary';
import { StrategyWarning } from './StrategyWarning';
import type { OrderTicketBodyProps } from './ticket-body-props';

/** By this the panel finds the button that it gives the focus. */
export const CONFIRM_ATTRIBUTE = 'data-confirm-order';

type Props = Pick<
  OrderTicketBodyProps,
  'ticket' | 'loading' | 'canSubmit' | 'submitDisabledReason' | 'onCancel' | 'onSubmit'
>;

/** Sends the ticket. The button says what, so that nobody sends what another field still reads. */
export function TicketConfirm({
  ticket,
  loading,
  canSubmit,
  submitDisabledReason,
  onCancel,
  onSubmit,
}: Props) {
  const [leg] = ticket.legs;
  const variant = ticket.mode === 'strategy' ? 'default' : leg?.side === 'sell' ? 'sell' : 'buy';
  return (
    <footer className="grid shrink-0 gap-2 border-t border-line p-3">
      {ticket.legs.length > 1 ? (
        <StrategyWarning ticket={ticket} refusal={submitDisabledReason} />
      ) : (
        submitDisabledReason && (
          <p role="status" className="text-2xs text-warning">
            {submitDisabledReason}
          </p>
        )
      )}
      <div className="flex gap-2">
        <Button size="sm" variant="secondary" disabled={loading} onClick={onCancel}>
          取消
          <Kbd>Esc</Kbd>
        </Button>
        <Button
          size="sm"
          variant={variant}
          className="min-w-0 flex-1 tabular-nums"
          disabled={loading || !canSubmit}
          onClick={onSubmit}
          // The Enter that opened the ticket must not send it as well.
          onKeyDown={(event) => event.repeat && event.preventDefault()}
          {...{ [CONFIRM_ATTRIBUTE]: '' }}
        >
          {loading && <Spinner />}
          <span className="truncate">{describeTicket(ticket)}</span>
          <KbdGroup>
            {getKeyboardShortcutKeys(KEYBOARD_SHORTCUTS.submitOrder).map((key) => (
              <Kbd key={key}>{key}</Kbd>
            ))}
          </KbdGroup>
        </Button>
      </div>
    </footer>
  );
}
