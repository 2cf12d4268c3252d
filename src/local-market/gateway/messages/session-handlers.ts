import { readText } from '@/gateway-protocol/read-values';
import type { TradingSite } from '../../sites';
import type { Account } from '../account/account';
import { isSecret, sealSecret } from '../account/secrets';
import type { Counter } from '../counter';
import type { Refusal } from '../desk/refusal';
import type { FaultPlan } from '../faults/fault-plan';
import type { TradingSession } from '../session/trading-session';
import type { Handlers } from './reply';

interface SessionHandlersContext {
  readonly counter: Counter;
  readonly session: TradingSession;
  readonly sites: readonly TradingSite[];
  readonly findAccount: (userId: string) => Account | undefined;
  readonly faults: FaultPlan;
}

const WRONG_LOGIN: Refusal = { code: '3', message: 'CTP:不合法的登录' };
const PASSWORD_DEMANDED: Refusal = { code: '140', message: 'CTP:首次登录必须修改密码' };
const LEAST_PASSWORD_LENGTH = 6;

type SessionRequest =
  | 'user.login'
  | 'user.logout'
  | 'user.change_password'
  | 'settlement.confirm'
  | 'bootstrap.settlement.decline'
  | 'settlement.history.query'
  | 'query_trader.prepare';

/** Logging in and out, and what belongs to the login. */
export function createSessionHandlers(context: SessionHandlersContext): Handlers<SessionRequest> {
  const { counter, session, sites, findAccount, faults } = context;
  const { store } = counter;
  /** Nobody gets in before he has changed it. */
  let isPasswordDemanded = false;
  return {
    'user.login': (data, reply) => {
      const siteId = readText(data.site_id);
      const userId = readText(data.user_id);
      const account = userId === store.current.userId ? store.current : findAccount(userId);
      const site = sites.find((known) => known.siteId === siteId);
      if (!site) {
        reply.refuse({ code: 'INVALID_SITE', message: '没有这个站点' });
      } else if (site.isDown) {
        reply.refuse({ code: '-1', message: 'CTP:网络连接失败' });
      } else if (!account || !isSecret(data.password, account.password)) {
        reply.refuse(WRONG_LOGIN);
      } else if (faults.take('demand-password')) {
        isPasswordDemanded = true;
        if (account !== store.current) counter.serve(account);
        reply.refuse(PASSWORD_DEMANDED);
      } else if (session.status.isLoggedIn && session.status.siteId === siteId) {
        reply.refuse({ code: 'ALREADY_LOGGED_IN', message: '已经登录' });
        session.publish();
      } else {
        if (account !== store.current) counter.serve(account);
        reply.ack();
        session.login(siteId, data.start_md !== false);
      }
    },
    'user.logout': (_data, reply) => {
      reply.ack();
      session.logout();
    },
    'user.change_password': (data, reply) => {
      const newPassword = readText(data.new_password);
      const refuse = (message: string) => reply.refuse({ code: '', message }, { error_msg: message });
      if (!session.status.isLoggedIn && !isPasswordDemanded) refuse('尚未登录');
      else if (!isSecret(data.old_password, store.current.password)) refuse('CTP:原口令不匹配');
      else if (newPassword.length < LEAST_PASSWORD_LENGTH) refuse('CTP:新口令不符合安全要求');
      else {
        isPasswordDemanded = false;
        store.update({ password: sealSecret(newPassword) });
        reply.ack({ error_msg: '' });
      }
    },
    'settlement.confirm': (_data, reply) => {
      if (session.confirmStatement()) reply.ack();
      else reply.refuse({ code: 'NOT_AWAITED', message: '没有等待确认的结算单' });
    },
    'bootstrap.settlement.decline': (_data, reply) => {
      if (session.declineStatement()) reply.ack();
      else reply.refuse({ code: 'NOT_AWAITED', message: '没有等待确认的结算单' });
    },
    'settlement.history.query': (data, reply) => {
      const content = store.current.statements[readText(data.value)];
      if (data.mode === 'day' && content !== undefined) reply.ack({ content });
      else reply.refuse({ code: 'NOT_FOUND', message: 'Settlement not found' });
    },
    'query_trader.prepare': (_data, reply) => {
      if (session.status.isLoggedIn) reply.ack();
      else reply.refuse({ code: 'NOT_LOGGED_IN', message: '尚未登录' });
    },
  };
}
