import { PlusIcon } from 'lucide-react';
import { type KeyboardEvent, useEffect, useEffectEvent, useRef, useState } from 'react';
import { DataTable } from '@/components/data-table/DataTable';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { toast } from '@/components/toast/toast';
import { Button } from '@/ui/Button';
import { isComposing } from '@/ui/composition';
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { Spinner } from '@/ui/Spinner';
import {
  useCtpTradingActions,
  useCtpTradingSnapshot,
  useCtpTradingState,
} from '../../../shared/trading/provider/hooks';
import { saveThresholds } from './save-thresholds';
import { useProductsByExchange, useThresholdDialogColumns } from './threshold-columns';
import { buildDraftRowsFromRules, validateThresholdDraftRows } from './threshold-draft';
import { isSelectPortalTarget } from './threshold-rules';
import { useThresholdDraftRows } from './use-threshold-draft-rows';

interface Props {
  open: boolean;
  onOpenChange: (open: boolean) => void;
}

/** Made anew at every opening, from the rules as they are; what is edited then stays until it closes. */
export const InfoRateThresholdDialog = ({ open, onOpenChange }: Props) =>
  open && <ThresholdRules onClose={() => onOpenChange(false)} />;

function ThresholdRules({ onClose }: { onClose: () => void }) {
  const actions = useCtpTradingActions();
  const readState = useCtpTradingSnapshot();
  const exchanges = useCtpTradingState((state) => state.exchanges);
  const productsByExchange = useProductsByExchange(useCtpTradingState((state) => state.products));
  const [shown] = useState(readState);
  // Another account has limits of its own. A session that is only interrupted names none.
  const isOthers = useCtpTradingState(
    ({ account: { accountId } }) => accountId !== '-' && accountId !== shown.account.accountId,
  );
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (isOthers) close();
  }, [isOthers]);
  const { rows, updateRow, addRule, removeRule } = useThresholdDraftRows(exchanges, () =>
    buildDraftRowsFromRules(shown.thresholdRules, shown.productThresholdConfig),
  );
  const [isPending, setPending] = useState(false);
  const running = useRef(false);
  const columns = useThresholdDialogColumns({
    exchanges,
    productsByExchange,
    isPending,
    updateRow,
    removeRule,
  });

  const save = async () => {
    if (running.current) return;
    const fault = validateThresholdDraftRows(rows);
    if (fault) {
      toast.error('阈值配置不完整', { description: fault });
      return;
    }
    running.current = true;
    setPending(true);
    const isSaved = await saveThresholds(actions, rows, shown, readState());
    running.current = false;
    setPending(false);
    if (isSaved) onClose();
  };
  const saveByKey = (event: KeyboardEvent) => {
    const { target } = event;
    if (event.key !== 'Enter' || isComposing(event) || isPending || isSelectPortalTarget(target)) return;
    // On a button the key presses that button.
    if (target instanceof HTMLButtonElement) return;
    event.preventDefault();
    event.stopPropagation();
    void save();
  };
  return (
    <Dialog open modal={false} onOpenChange={(isOpen) => !isOpen && !isPending && onClose()}>
      <DialogContent
        className="h-[min(80%,560px)] max-w-[1096px] grid-rows-[auto_minmax(0,1fr)_auto]"
        aria-describedby={undefined}
        onKeyDown={saveByKey}
        // The desk stays in use beside it, and what was edited stays.
        onInteractOutside={(event) => event.preventDefault()}
      >
        <DialogHeader className="flex items-center gap-3">
          <DialogTitle>委托次数监控阈值设置</DialogTitle>
          <Button variant="outline" size="xs" disabled={isPending} onClick={addRule}>
            <PlusIcon />
            新增规则
          </Button>
        </DialogHeader>
        <DataTable
          ariaLabel="阈值规则"
          cellClassName="py-1"
          data={rows}
          columns={columns}
          getRowId={({ id }) => id}
          stickyHeader="container"
          emptyState={<EmptyDataState variant="inline" title="暂无规则" />}
        />
        <DialogFooter>
          <Button variant="secondary" size="sm" disabled={isPending} onClick={onClose}>
            取消
          </Button>
          <Button size="sm" disabled={isPending} onClick={() => void save()}>
            {isPending && <Spinner size="sm" />}
            保存
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}
