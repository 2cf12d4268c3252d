import { type ConditionalOrder, isWaitingStop } from '@/ctp-trading/records/conditional-order';
import { Button } from '@/ui/Button';
import { noteNewQuestion } from '../../../ground/window/unread-question';

export interface ConditionalOrderDeeds {
  readonly onEdit: (order: ConditionalOrder) => void;
  readonly onSetEnabled: (conditionalId: string, enabled: boolean) => void;
  readonly onDelete: (conditionalId: string) => void;
}

type Props = ConditionalOrderDeeds & { order: ConditionalOrder };

/** What can be done with a stop order; once it has been sent, only its record can go. */
export function ConditionalOrderActions({ order, onEdit, onSetEnabled, onDelete }: Props) {
  const { conditionalId, enabled } = order;
  const isWaiting = isWaitingStop(order);
  const switchLabel = enabled ? '停止' : '启动';
  return (
    <>
      <span title={isWaiting ? '修改条件单' : '已发送的条件单不能修改'}>
        <Button variant="secondary" size="mini" disabled={!isWaiting} onClick={() => onEdit(order)}>
          修改
        </Button>
      </span>
      <span title={isWaiting ? `${switchLabel}条件单` : '已发送的条件单不能启停'}>
        <Button
          variant="secondary"
          size="mini"
          disabled={!isWaiting}
          // The second half of a double click or press would take it back: by then the button says the opposite.
          onClick={({ detail }) => {
            if (detail > 1) return;
            noteNewQuestion();
            onSetEnabled(conditionalId, !enabled);
          }}
        >
          {switchLabel}
        </Button>
      </span>
      <span title="删除条件单记录">
        <Button variant="destructive" size="mini" onClick={() => onDelete(conditionalId)}>
          删除
        </Button>
      </span>
    </>
  );
}
