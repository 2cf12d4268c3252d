import { XIcon } from 'lucide-react';
import { useEffect, useMemo, useRef, useState } from 'react';
import { arePositionsKnown } from '@/ctp-trading/orders/closable-lots';
import { stopSideOf } from '@/ctp-trading/records/conditional-order';
import { oppositeDirection } from '@/ctp-trading/vocabulary/directions';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { isComposing } from '@/ui/composition';
import { Spinner } from '@/ui/Spinner';
import { useExclusiveTradingDialog } from '../../../ground/desk/tabs/use-exclusive-trading-dialog';
import { noteNewQuestion } from '../../../ground/window/unread-question';
import { WITHOUT_SCROLLING } from '../../../shared/order-tickets/panel/focus-ticket';
import { OrderTicketPanelShell } from '../../../shared/order-tickets/panel/OrderTicketPanelShell';
import { TicketWarnings } from '../../../shared/order-tickets/panel/TicketWarnings';
import { useOwnClose } from '../../../shared/order-tickets/panel/use-own-close';
import { useNoteAnswer } from '../../../shared/order-tickets/questions/open-questions';
import { describeExerciseRivals } from '../../../shared/order-tickets/ticket/contended-lots';
import { useOrderPanelOffset } from '../../../shared/order-tickets/ticket/workspace-order-ticket';
import {
  useCtpTradingActions,
  useCtpTradingSessionView,
  useCtpTradingState,
} from '../../../shared/trading/provider/hooks';
import { heldNow } from '../positions/model/held-now';
import { ExerciseFields } from './ExerciseFields';
import { placeExecOrderAndDescribe } from './exec-order-notices';
import {
  createExerciseForm,
  type ExerciseAction,
  type ExercisePosition,
  toExecOrderInput,
  withoutDeclaredLots,
} from './exercise-form';
import { showExecNotice } from './show-exec-notice';
import { useMoneyness } from './use-moneyness';

const TITLE = '期权行权/弃权';

/** What gives money away, and is asked about once more. */
const LOSSES = {
  EXEC: { when: 'out', warning: '该期权当前为虚值，行权价不如直接在市场成交', confirm: '仍要行权' },
  ABANDON: { when: 'in', warning: '该期权当前为实值，弃权将放弃其内在价值', confirm: '仍要弃权' },
} as const satisfies Record<ExerciseAction, object>;

interface Props {
  /** As it was when the user chose it. */
  position: ExercisePosition;
  onClose: () => void;
}

/** Declares the exercise of options. Floats above the workspace, as tickets do. */
export function ExercisePanel({ position: chosen, onClose }: Props) {
  const execOrders = useCtpTradingState((state) => state.execOrders);
  const positions = useCtpTradingState((state) => state.positions);
  const areKnown = useCtpTradingState(arePositionsKnown);
  const position = useMemo(
    () => withoutDeclaredLots(areKnown ? heldNow(chosen, positions) : chosen, execOrders),
    [areKnown, chosen, positions, execOrders],
  );
  // Like every ticket, it waits for an interrupted session.
  const { gateTitle } = useCtpTradingSessionView();
  const { placeExecOrder } = useCtpTradingActions();
  const [form, setForm] = useState(() => createExerciseForm(position));
  const [isSubmitting, setSubmitting] = useState(false);
  const [warnedOf, setWarnedOf] = useState<ExerciseAction>();
  const panel = useRef<HTMLElement>(null);
  const { offset, onOffsetChange } = useOrderPanelOffset('center', 'position-exercise');
  useExclusiveTradingDialog('position-exercise', true, onClose);
  const closeOwn = useOwnClose(onClose);
  const noteAnswer = useNoteAnswer();
  useEffect(() => panel.current?.focus(WITHOUT_SCROLLING), []);

  const input = toExecOrderInput(form, position);
  const loss = LOSSES[form.actionType];
  const isLosing = useMoneyness(position.instrumentId) === loss.when;
  const isWarned = warnedOf === form.actionType;
  const rivals = useCtpTradingState((state) =>
    describeExerciseRivals(
      { ...position, offset: form.offset, side: stopSideOf(oppositeDirection(position.posDirection)) },
      state,
    ),
  );

  const submit = async () => {
    if (!input || isSubmitting || gateTitle) return;
    if (isLosing && !isWarned) {
      noteNewQuestion();
      return setWarnedOf(form.actionType);
    }
    setSubmitting(true);
    noteAnswer(true);
    const notice = await placeExecOrderAndDescribe(placeExecOrder, input);
    if (notice) showExecNotice(notice);
    closeOwn();
  };
  return (
    <OrderTicketPanelShell
      ariaLabel={TITLE}
      elementRef={panel}
      placement="center"
      offset={offset}
      onOffsetChange={onOffsetChange}
      onKeyDown={(event) => {
        if (event.key === 'Escape' && !isComposing(event) && !event.defaultPrevented && !isSubmitting)
          onClose();
      }}
    >
      {({ className, ...dragHandle }) => (
        <>
          <header
            {...dragHandle}
            className={cn(
              'flex h-9 shrink-0 items-center border-b border-line bg-muted pr-1.5 pl-3',
              className,
            )}
          >
            <h2 className="flex-1 text-sm font-semibold">{TITLE}</h2>
            <Button
              size="icon-mini"
              variant="ghost"
              aria-label="关闭"
              disabled={isSubmitting}
              onClick={onClose}
            >
              <XIcon />
            </Button>
          </header>
          <div className="grid min-h-0 flex-1 gap-2 overflow-y-auto p-3 text-xs">
            <ExerciseFields position={position} form={form} disabled={isSubmitting} onChange={setForm} />
            <TicketWarnings texts={[isLosing && loss.warning, rivals, gateTitle]} />
          </div>
          <footer className="flex shrink-0 justify-end gap-2 border-t border-line p-3">
            <Button size="sm" variant="secondary" disabled={isSubmitting} onClick={onClose}>
              取消
            </Button>
            <Button
              size="sm"
              disabled={isSubmitting || !input || gateTitle !== ''}
              // The second half of a double click has not read the question that the first one brought up.
              onClick={({ detail }) => detail < 2 && void submit()}
            >
              {isSubmitting && <Spinner size="sm" />}
              {isLosing && isWarned ? loss.confirm : '确定'}
            </Button>
          </footer>
        </>
      )}
    </OrderTicketPanelShell>
  );
}
