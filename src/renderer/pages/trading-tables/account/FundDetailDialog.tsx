import { useEffect, useState } from 'react';
import { Loading } from '@/components/query-state/Loading';
import type { AccountDetail } from '@/ctp-trading/requests/bank-transfer';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { DialogClose, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { useCtpTradingActions } from '../../../shared/trading/provider/hooks';
import { AmountCell } from '../shared/AmountCell';
import { accountDetailBlocks, type FundLine, pickAccountDetailRow } from './fund-detail';

type Answer = { readonly row: AccountDetail } | { readonly problem: string; readonly isError: boolean };

/** Asked for anew at every opening; an answer that comes after the dialog has closed is dropped. */
function useFundDetail(isOpen: boolean): Answer | null {
  const { queryAccountDetail } = useCtpTradingActions();
  const [answer, setAnswer] = useState<Answer | null>(null);
  useEffect(() => {
    if (!isOpen) return;
    let isCurrent = true;
    const take = (next: Answer) => isCurrent && setAnswer(next);
    queryAccountDetail().then(
      ({ items, errorMsg, errorCode }) => {
        const problem = errorMsg || errorCode;
        const row = pickAccountDetailRow(items);
        if (problem) take({ problem, isError: true });
        else take(row ? { row } : { problem: '没有资金账户', isError: false });
      },
      (error: Error) => take({ problem: error.message || '查询资金失败', isError: true }),
    );
    return () => {
      isCurrent = false;
      setAnswer(null);
    };
  }, [isOpen, queryAccountDetail]);
  return answer;
}

export function FundDetailDialog({ isOpen }: { isOpen: boolean }) {
  const answer = useFundDetail(isOpen);
  return (
    <DialogContent className="w-92 gap-3" aria-describedby={undefined}>
      <DialogHeader>
        <DialogTitle>
          期货资金账户详情{' '}
          {answer && 'row' in answer && (
            <span className="text-xs font-normal text-muted-foreground">{answer.row.currencyId}</span>
          )}
        </DialogTitle>
      </DialogHeader>
      {!answer && <Loading text="正在查询" className="h-40" />}
      {answer && 'problem' in answer && (
        <p role="alert" className={cn('py-12 text-center', answer.isError && 'text-destructive')}>
          {answer.problem}
        </p>
      )}
      {answer && 'row' in answer && <FundBlocks row={answer.row} />}
      <DialogFooter className="items-center justify-between">
        <span className="text-2xs text-muted-foreground">请仔细核对数据</span>
        <DialogClose asChild>
          <Button size="sm">确认</Button>
        </DialogClose>
      </DialogFooter>
    </DialogContent>
  );
}

const FundBlocks = ({ row }: { row: AccountDetail }) => (
  <div className="text-xs leading-4.5">
    {accountDetailBlocks(row).map((lines, index) => (
      <dl key={lines[0]?.label} className={cn(index === 3 && 'mt-1 border-t pt-1')}>
        {lines.map((line) => (
          <FundRow key={line.label} {...line} />
        ))}
      </dl>
    ))}
  </div>
);

const FundRow = ({ sign, label, amount }: FundLine) => (
  <div
    className={cn('grid grid-cols-[1rem_1fr_auto]', sign === '=' && 'mb-1.5 border-t pt-0.5 font-semibold')}
  >
    <span aria-hidden="true" className="text-muted-foreground">
      {sign}
    </span>
    <dt>{label}：</dt>
    <dd className="text-right">
      <AmountCell value={amount} />
    </dd>
  </div>
);
