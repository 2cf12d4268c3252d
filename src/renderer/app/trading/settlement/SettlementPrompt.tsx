import { useCtpFlowState } from '../../../shared/trading/flow/ctp-flow-coordinator';
import { useCtpTradingActions } from '../../../shared/trading/provider/hooks';
import { SettlementConfirmDialog } from '../../../shared/trading/settlement/SettlementConfirmDialog';
import { useSettlementQuestion } from './use-settlement-question';

/**
 * Shows the statement where no login dialog does: a session that logs in again by itself on the next trading day
 * would wait for an answer that nobody is asked for.
 */
export function SettlementPrompt() {
  const { visible, content, loading } = useSettlementQuestion();
  const { loginDialogOpen } = useCtpFlowState();
  const { confirmSettlement, cancelSettlement } = useCtpTradingActions();
  return (
    <SettlementConfirmDialog
      open={visible && !loginDialogOpen}
      content={content}
      loading={loading}
      ignoresEscape
      onConfirm={confirmSettlement}
      onCancel={cancelSettlement}
    />
  );
}
