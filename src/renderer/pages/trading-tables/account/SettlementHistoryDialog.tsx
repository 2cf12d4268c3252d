/*
 * Lets the user pick a day and read the settlement statement for it. The hook holds the date, the
 * last answer and a running flag, and the dialog only renders them. A query moves from the picked
 * date through the trading action into either a statement or an error text, and both appear in the
 * same preformatted box.
 */
import { CalendarIcon } from 'lucide-react';
import { useState } from 'react';
import { zhCN } from 'react-day-picker/locale';
import { DateTimePicker } from '@/components/date-time/DateTimePicker';
import { formatTime, parseDay, SHANGHAI_TIME_ZONE, TIME_FORMATS } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { DialogContent, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { useCtpTradingActions } from '../../../shared/trading/provider/hooks';
import { STATEMENT_FONT } from '../../../shared/trading/settlement/SettlementConfirmDialog';
import { getPreviousTradingDay, settlementErrorText } from './settlement-history';

/**
 * Content and error are never both filled: each answer sets one and blanks the other. This value
 * stands for no answer yet.
 */
const NOTHING = { content: '', error: '' };

function useSettlementHistory() {
  const { querySettlementHistory } = useCtpTradingActions();
  // The initializer runs on the first render only, so the suggested day does not move while the
  // dialog stays mounted.
  const [date, setDate] = useState(() => getPreviousTradingDay(Date.now()));
  const [answer, setAnswer] = useState(NOTHING);
  const [isRunning, setRunning] = useState(false);
  const query = async () => {
    // An empty date means that the picker was cleared. The button is disabled under the same two
    // conditions.
    if (isRunning || !date) return;
    setRunning(true);
    // Clearing first lets the box show the loading text, which appears only when neither error nor
    // content is set.
    setAnswer(NOTHING);
    try {
      // The request takes the day without dashes: 2026-03-13 is sent as 20260313.
      const result = await querySettlementHistory('day', date.replaceAll('-', ''));
      const { success, content } = result;
      // A refused query comes back as a result and has its message translated; a thrown error is
      // caught below and shows its own message.
      setAnswer(success ? { content, error: '' } : { content: '', error: settlementErrorText(result) });
    } catch (error) {
      setAnswer({ content: '', error: (error as Error).message || '查询结算单失败' });
    } finally {
      // Runs after success and failure alike; otherwise the button would stay disabled after an
      // error.
      setRunning(false);
    }
  };
  return { date, setDate, ...answer, isRunning, query };
}

/** The broker's statements of earlier days. What was last read stays until another one is asked for. */
export function SettlementHistoryDialog() {
  const { date, setDate, content, error, isRunning, query } = useSettlementHistory();
  return (
    <DialogContent
      className="h-[min(86%,960px)] w-[min(92%,1680px)] max-w-none grid-rows-[auto_auto_minmax(0,1fr)]"
      aria-describedby={undefined}
    >
      <DialogHeader>
        <DialogTitle>历史结算单查询</DialogTitle>
      </DialogHeader>
      <div className="flex items-center gap-2 text-xs">
        <span>日期</span>
        <DateTimePicker
          hideTime
          autoApplyOnSelect
          modal
          timezone={SHANGHAI_TIME_ZONE}
          value={date ? new Date(parseDay(date) ?? Number.NaN) : undefined}
          onChange={(day) => setDate(day ? formatTime(day, TIME_FORMATS.DAY) : '')}
          locale={zhCN}
          renderTrigger={() => (
            <Button variant="outline" size="sm" className="w-32 justify-start tabular-nums">
              <CalendarIcon className="text-muted-foreground" />
              {date}
            </Button>
          )}
        />
        <Button size="sm" disabled={isRunning || !date} onClick={() => void query()}>
          {isRunning ? '查询中...' : '查询'}
        </Button>
      </div>
      <pre
        role={error ? 'alert' : undefined}
        tabIndex={0}
        className={cn(
          'overflow-auto rounded-md border bg-background p-3 text-sm',
          error ? 'text-destructive' : !content && 'text-muted-foreground',
        )}
        style={{ fontFamily: STATEMENT_FONT }}
      >
        {error || content || (isRunning ? '加载中...' : '请选择日期后查询')}
      </pre>
    </DialogContent>
  );
}
