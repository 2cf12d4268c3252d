import { XIcon } from 'lucide-react';
import { useEffect, useEffectEvent } from 'react';
import { consumeCtpLoginDurationMs, trackTarvikCtpLoginSucceeded } from '@/analytics/product-events';
import type { CtpSite } from '@/ctp-trading/records/catalog';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { ctpFlowCoordinator } from '../../../shared/trading/flow/ctp-flow-coordinator';
import { useCtpSession, useCtpTradingActions } from '../../../shared/trading/provider/hooks';
import { SettlementConfirmDialog } from '../../../shared/trading/settlement/SettlementConfirmDialog';
import { useHeldValue } from '../../../shared/trading/use-held-value';
import { ChangePasswordDialog } from '../password/ChangePasswordDialog';
import { useSettlementQuestion } from '../settlement/use-settlement-question';
import { CtpLoginForm } from './CtpLoginForm';
import { useCtpLoginMachine } from './use-ctp-login-machine';

interface CtpLoginDialogProps {
  open: boolean;
  onClose: () => void;
}

/** Logs a trading account in, and goes away by itself once the session is ready. */
export function CtpLoginDialog({ open, onClose }: CtpLoginDialogProps) {
  const login = useCtpLoginMachine(open);
  const isReady = useCtpSession().status === 'ready';
  const settlement = useSettlementQuestion();
  const { confirmSettlement, cancelSettlement } = useCtpTradingActions();
  const { loginErrorMessage } = login.view;
  const shown = useHeldValue(login, isReady);

  useEffect(() => ctpFlowCoordinator.setLoginDialogOpen(open), [open]);
  useEffect(() => () => ctpFlowCoordinator.setLoginDialogOpen(false), []);

  const finish = useEffectEvent(() => {
    trackTarvikCtpLoginSucceeded({ duration_ms: consumeCtpLoginDurationMs() });
    ctpFlowCoordinator.notifyAuthenticated();
    onClose();
  });
  useEffect(() => {
    if (open && isReady) finish();
  }, [open, isReady]);

  // The time until a failure says nothing about how long a login takes.
  useEffect(() => {
    if (open && loginErrorMessage) consumeCtpLoginDurationMs();
  }, [open, loginErrorMessage]);

  const cancel = () => {
    ctpFlowCoordinator.cancelLogin();
    onClose();
  };

  return (
    <Dialog open={open && !isReady} onOpenChange={(next) => !next && cancel()}>
      <DialogContent
        className="max-w-[27rem] p-5"
        overlayClassName="[app-region:no-drag]"
        showCloseButton={false}
        onInteractOutside={(event) => event.preventDefault()}
      >
        <DialogHeader>
          <DialogTitle className="text-lg">{titleOf(shown.sites, shown.state.form.siteId)}</DialogTitle>
          <DialogDescription>交易功能需要先完成 CTP 交易账号登录。</DialogDescription>
        </DialogHeader>
        <Button
          variant="ghost"
          size="icon-xs"
          aria-label="关闭交易账户登录"
          className="absolute top-3.5 right-3.5"
          onClick={cancel}
        >
          <XIcon className="text-muted-foreground" />
        </Button>
        <CtpLoginForm login={shown} autoFocusPassword />
        <ChangePasswordDialog login={login} />
        <SettlementConfirmDialog
          open={settlement.visible}
          content={settlement.content}
          loading={settlement.loading}
          onConfirm={confirmSettlement}
          onCancel={() => {
            login.machine.markSettlementCancelRequested();
            cancelSettlement();
          }}
        />
      </DialogContent>
    </Dialog>
  );
}

/** The broker's name is what stands before the line's. */
function titleOf(sites: readonly CtpSite[], siteId: string): string {
  const name = sites
    .find((site) => site.siteId === siteId)
    ?.siteName.split('-')[0]
    ?.trim();
  return name ? `登录 ${name} 交易账号` : '登录交易账号';
}
