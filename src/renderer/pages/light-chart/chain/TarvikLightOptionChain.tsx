import { LogInIcon } from 'lucide-react';
import { Button } from '@/ui/Button';
import { useTarvikOptionChainRuntime } from '../../../shared/option-chain-parts/model/use-option-chain-runtime';
import { isSoldByBrokers } from '../../../shared/order-tickets/chain-order/sold-by-brokers';
import { useCtpTradingSessionView } from '../../../shared/trading/provider/hooks';
import type { LightChartSymbol } from '../page-contract';
import { LightChartCtpOrderAction } from './LightChartCtpOrderAction';
import { OptionChainComponent } from './OptionChainComponent';
import { useOptionChainSelection } from './use-option-chain-selection';
import type { PageOrder } from './use-page-order';
import { logInToTrade } from './use-trade-access';

interface Props {
  symbol: LightChartSymbol;
  order: PageOrder;
}

/** The option chain of the month, and the ticket of what is picked in it. */
export function TarvikLightOptionChain({ symbol, order }: Props) {
  const { profile, expiry } = symbol;
  const runtime = useTarvikOptionChainRuntime({
    activeProfile: profile,
    activeExpiration: expiry,
    widgetId: `light-option-chain:${profile.productUnd}`,
  });
  const legs = useOptionChainSelection(symbol, order);
  return (
    <section aria-label="T型报价" className="flex h-full min-h-0 flex-col bg-card">
      {isSoldByBrokers(profile) && <LoginBar />}
      <div className="min-h-0 flex-1">
        <OptionChainComponent
          activeProfile={profile}
          activeExpiration={expiry}
          runtime={runtime}
          legs={legs}
        />
      </div>
      <LightChartCtpOrderAction symbol={symbol} order={order} source={runtime.source} />
    </section>
  );
}

function LoginBar() {
  const { phase } = useCtpTradingSessionView();
  if (phase !== 'login-required') return null;
  return (
    <div className="flex shrink-0 items-center justify-center gap-2 border-b bg-primary-soft px-3 py-1 text-xs">
      登录交易账户后可接收实时报价
      <Button size="mini" onClick={logInToTrade}>
        <LogInIcon />
        登录
      </Button>
    </div>
  );
}
