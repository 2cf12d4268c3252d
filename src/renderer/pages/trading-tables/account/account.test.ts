/*
 * Pins down the account figures, the fund breakdown, the choice of the statement day and the list
 * of bank cards, with small literal inputs and no rendering.
 */
import { expect, it } from 'vitest';
import { type Account, DEFAULT_ACCOUNT } from '@/ctp-trading/records/account';
import type { AccountDetail } from '@/ctp-trading/requests/bank-transfer';
import { buildAccountMetrics, currentSiteName } from '../../../shared/trading/account/account-metrics';
import { mergeBankOptions } from '../bank-transfer/bank-options';
import { maskBankAccount } from '../bank-transfer/bank-texts';
import { accountDetailBlocks, pickAccountDetailRow } from './fund-detail';
import { getPreviousTradingDay } from './settlement-history';

it('names the account and its broker, and reckons nothing from an empty balance', () => {
  // The site name carries a suffix after the dash, and the expected account name drops it.
  const siteName = currentSiteName([{ siteId: 's', siteName: '华宸期货 - 电信' }], 's');
  const read = (account: Partial<Account>, isLoggedIn = true) =>
    buildAccountMetrics({ ...DEFAULT_ACCOUNT, ...account }, { isLoggedIn, siteName });
  expect(read({ investorName: '张三' }).name).toBe('张三-华宸期货');
  expect([read({}).name, read({}, false).name]).toEqual(['华宸期货', '-']);
  // The two ratios are the last two fund rows, so a row added behind them would break this helper.
  const ratios = (account: Partial<Account>) =>
    read(account)
      .fundRows.slice(-2)
      .map(({ value }) => value);
  // 0.25 is (100 - 75) / 100 and 0.2 is 20 / 100. With a balance of -1 no ratio is expected.
  expect(ratios({ balance: 100, available: 75, margin: 20 })).toEqual([0.25, 0.2]);
  expect(ratios({ balance: -1, margin: 20 })).toEqual([undefined, undefined]);
});

it('adds up the funds of the yuan account', () => {
  const row = (currencyId: string, errorId = 0) => ({ currencyId, errorId }) as AccountDetail;
  const pick = (...rows: AccountDetail[]) => pickAccountDetailRow(rows)?.currencyId;
  // Yuan wins even in second place, a lone dollar row is accepted, and a blank row beside one with
  // error 3 leaves nothing.
  expect([pick(row('USD'), row('RMB')), pick(row('USD')), pick(row(''), row('CNY', 3))]).toEqual([
    ...['RMB', 'USD', undefined],
  ]);
  // Each field reads as 0 except fundMortgageOut, which is 100. It belongs to the second block, so
  // the first result stays 0 and the 100 carries on into the third.
  const empty = new Proxy({} as AccountDetail, {
    get: (_, field) => (field === 'fundMortgageOut' ? 100 : 0),
  });
  const results = accountDetailBlocks(empty)
    .flat()
    .filter(({ sign }) => sign === '=');
  expect(results.map(({ label, amount }) => `${label} ${amount}`)).toEqual([
    ...['静态权益 0', '动态权益 100', '可用资金 100'],
  ]);
});

it.each([
  ['2026-03-16T08:00', '2026-03-13'],
  ['2026-03-15T08:00', '2026-03-13'],
  ['2026-03-18T00:30', '2026-03-17'],
])('asks on %s for the statement of %s', (now, day) => {
  // The offset fixes the instant in Shanghai time. Half past midnight on the 18th is still the
  // 17th in UTC, so counting in UTC would give the 16th. The first two cases, a Monday and a
  // Sunday, both step back to Friday.
  expect(getPreviousTradingDay(Date.parse(`${now}+08:00`))).toBe(day);
});

it('offers every signed card once, and shows only parts of its number', () => {
  const card = (bankId: string, bankAccount: string) => ({ bankId, bankAccount, currencyId: 'CNY' });
  const cards = [card('1', ''), card('1', '622200001234'), card('1', '622200001234'), card('2', '123456')];
  // Keys keep the position in the input: the blank card 0 and the repeated card 2 are skipped,
  // which leaves card-1 and card-3. Bank 2 has no name and shows its id.
  expect(mergeBankOptions([{ bankId: '1', bankName: ' 工商银行 ' }], cards)).toMatchObject([
    { key: 'card-1', label: '工商银行 6222****1234' },
    { key: 'card-3', label: '2 **3456' },
  ]);
  expect(maskBankAccount('1234')).toBe('****');
});
