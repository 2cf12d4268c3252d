import { type ReactNode, useMemo } from 'react';
import { toast } from '@/components/toast/toast';
import { CtpTradingContext, useTradingCore } from '../../../shared/trading/provider/trading-context';
import { createWatchOnlyCore } from './watch-only-core';

const tellRefused = () => toast.warning('编辑模板时不能交易', { description: '指令没有发出' });

/** The widgets inside show the trader's live data and send no trading command. */
export function WatchOnlyTrading({ children }: { children: ReactNode }) {
  const core = useTradingCore('WatchOnlyTrading');
  const watchOnly = useMemo(() => createWatchOnlyCore(core, tellRefused), [core]);
  return <CtpTradingContext value={watchOnly}>{children}</CtpTradingContext>;
}
