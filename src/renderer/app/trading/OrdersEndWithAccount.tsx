import { useEffectEvent, useLayoutEffect } from 'react';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { endWidgetMemories } from '../../ground/desk/tabs/widget-memory';
import { endOpenOrders, endOpenTickets } from '../../pages/workspace/orders/end-open-orders';
import { endChainOrders } from '../../shared/order-tickets/chain-order/chain-orders';
import { showOrderNotice } from '../../shared/order-tickets/sending/order-notice';
import { endPageOrders } from '../../shared/order-tickets/ticket/page-orders';
import { hasSessionEnded } from '../../shared/order-tickets/ticket/use-session-end';
import { useCtpSession, useCtpTradingState } from '../../shared/trading/provider/hooks';

/** A practice account may have the number of the real one: only the site tells them apart. */
interface AccountAtSite {
  readonly accountId: string;
  readonly siteId: string;
}

const NOT_KNOWN: AccountAtSite = { accountId: '', siteId: '' };

/** What the open tickets are for, and what the legs in the desk's chains were picked for. */
let ofTickets = NOT_KNOWN;
let ofLegs = NOT_KNOWN;
/** The trading day that all of it is for. */
let lastDay = '';

const differs = (known: string, next: string) => known !== '' && next !== '' && known !== next;
const isOther = (known: AccountAtSite, next: AccountAtSite) =>
  differs(known.accountId, next.accountId) || differs(known.siteId, next.siteId);

/** Yesterday's prices are nobody's wish today. */
function endDay(): void {
  const hadAny = [endOpenOrders(), endPageOrders()].includes(true);
  endWidgetMemories();
  if (!hadAny) return;
  const description = '上一交易日未发出的委托已关闭';
  showOrderNotice({ tone: 'info', title: '新交易日已开始', description }, 'tickets-of-former-day');
}

const selectSiteId = ({ currentSiteId }: TradingState) => currentSiteId;
const selectDay = ({ tradingDay }: TradingState) => tradingDay;

const endTickets = (): boolean => [endOpenTickets(), endPageOrders()].includes(true);

/** Whoever logs out knows it: nothing is left to be said of the link then. */
const selectIsCutOff = ({ statusCode }: TradingState) =>
  statusCode !== 'none' && statusCode !== 'logging-out';

function endSession(isCutOff: boolean): void {
  if (!endTickets() || !isCutOff) return;
  const description = '未发出的委托已关闭';
  showOrderNotice({ tone: 'info', title: '交易会话已结束', description }, 'tickets-of-former-session');
}

/**
 * A ticket names the account that it was opened for. One on a tab or a page that nobody looks at must not live on into
 * another account's session, nor into another trading day.
 */
export function OrdersEndWithAccount() {
  const session = useCtpSession();
  const siteId = useCtpTradingState(selectSiteId);
  const day = useCtpTradingState(selectDay);
  const isCutOff = useCtpTradingState(selectIsCutOff);
  const hasEnded = hasSessionEnded(session);
  const tellEnd = useEffectEvent(() => endSession(isCutOff));
  // The account's record comes a moment after the login.
  const accountId = session.status === 'ready' && session.accountId !== '-' ? session.accountId : '';
  useLayoutEffect(() => {
    if (hasEnded) {
      tellEnd();
      ofTickets = NOT_KNOWN;
    }
    if (accountId === '') return;
    const account = { accountId, siteId: siteId || ofLegs.siteId };
    if (isOther(ofTickets, account)) endTickets();
    if (isOther(ofLegs, account)) {
      endChainOrders(() => true);
      endWidgetMemories();
    }
    ofTickets = account;
    ofLegs = account;
  }, [hasEnded, accountId, siteId]);
  useLayoutEffect(() => {
    if (day === '') return;
    if (differs(lastDay, day)) endDay();
    lastDay = day;
  }, [day]);
  return null;
}
