import { type ReactNode, useEffect, useRef, useState } from 'react';
import { toast } from '@/components/toast/toast';
import { getElectronAPI } from '../../ground/window/desktop-bridge';
import { CTP_DESKTOP_ONLY_ERROR } from '../../shared/trading/desktop-only';
import { CtpTradingContext } from '../../shared/trading/provider/trading-context';
import { createTradingCore } from '../../shared/trading/provider/trading-core';
import { CtpFeedbackHost } from './feedback/CtpFeedbackHost';
import { RiskDialog } from './risk/RiskDialog';
import { RiskQueue } from './risk/risk-queue';
import { wireTrading } from './wire-trading';

const replyToMainProcess = (requestId: string, confirmed: boolean) =>
  getElectronAPI()?.replyCtpRisk(requestId, confirmed);

/** Trading in this window: its state, its quotes, what may be done, and what the main process wants to know. */
export function CtpTradingProvider({ children }: { children: ReactNode }) {
  const [core] = useState(createTradingCore);
  const [risks] = useState(() => new RiskQueue(replyToMainProcess));
  const soundEnabled = useRef(false);

  useEffect(() => {
    const bridge = getElectronAPI();
    if (!bridge) {
      core.store.updateWSStatus('error', CTP_DESKTOP_ONLY_ERROR);
      core.sessionRuntime.sync(core.store.getState());
      return;
    }
    return wireTrading(bridge, core, {
      risks,
      onSettled: () => {
        soundEnabled.current = true;
      },
      onFailed: (description) => toast.error('交易服务初始化失败', { description }),
    });
  }, [core, risks]);

  return (
    <CtpTradingContext value={core}>
      {children}
      <CtpFeedbackHost soundEnabled={soundEnabled} />
      <RiskDialog queue={risks} />
    </CtpTradingContext>
  );
}
