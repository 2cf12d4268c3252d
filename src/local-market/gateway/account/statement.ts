import type { Outright } from '../contracts/contract';
import { type Funds, type Ledger, money } from '../exchange/funds';
import { type Holding, volumeOf } from '../exchange/holdings';
import type { Account } from './account';
import type { Exercise } from './exercise';
import { textTable } from './text-table';

const OFFSET_NAMES = { OPEN: '开', CLOSE: '平', CLOSETODAY: '平今', CLOSEYESTERDAY: '平昨' } as const;

interface StatementFacts {
  readonly day: string;
  /** As it stood when the day ended. */
  readonly account: Account;
  /** What is left of it after the settlement. */
  readonly holdings: readonly Holding[];
  readonly funds: Funds;
  readonly margin: number;
  readonly profit: number;
  readonly exercises: readonly Exercise[];
  readonly contractOf: (id: string) => Outright;
  readonly settlementOf: (contract: Outright) => number;
}

/** The broker's account of a trading day, as clients are used to reading it. */
export function writeStatement(facts: StatementFacts): string {
  const { day, account } = facts;
  const head = [
    '                            交易结算单(盯市) Settlement Statement(MTM)',
    `客户号 Client ID：${account.userId}        客户名称 Client Name：${account.investorName}`,
    `日期 Date：${day}`,
  ].join('\n');
  const parts = [
    head,
    writeFunds(account.ledger, facts),
    writeTrades(facts),
    writeExercises(facts),
    writePositions(facts),
  ];
  return `${parts.filter(Boolean).join('\n\n')}\n`;
}

function writeFunds(ledger: Ledger, { funds, margin, profit }: StatementFacts): string {
  const { preBalance, deposit, withdraw, closeProfit, premium, commission } = ledger;
  return textTable(
    '资金状况 币种：人民币 Account Summary Currency：CNY',
    ['项目 Item', '金额 Amount'],
    [
      ['期初结存 Balance b/f', preBalance],
      ['出入金 Deposit/Withdrawal', deposit - withdraw],
      ['平仓盈亏 Realized P/L', closeProfit],
      ['持仓盯市盈亏 MTM P/L', profit],
      ['权利金 Premium', premium],
      ['手续费 Commission', commission],
      ['客户权益 Client Equity', funds.balance],
      ['保证金占用 Margin Occupied', margin],
      ['可用资金 Fund Avail.', funds.available],
    ].map(([name, amount]) => [name!, money(Number(amount)).toFixed(2)]),
  );
}

function writeTrades({ account: { trades }, contractOf }: StatementFacts): string {
  if (trades.length === 0) return '';
  return textTable(
    '成交记录 Transaction Record',
    ['交易所', '合约', '买卖', '开平', '成交价', '手数', '手续费', '平仓盈亏'],
    trades.map((trade) => [
      contractOf(trade.contractId).exchange,
      trade.contractId,
      trade.side === 'BUY' ? '买' : '卖',
      OFFSET_NAMES[trade.offset],
      trade.price,
      trade.volume,
      money(trade.commission),
      money(trade.closeProfit),
    ]),
  );
}

/** Nobody else tells who has sold options that they were exercised against him. */
function writeExercises({ exercises }: StatementFacts): string {
  if (exercises.length === 0) return '';
  return textTable(
    '行权明细 Exercise Details',
    ['合约', '行权/履约', '手数', '行权价', '盈亏'],
    exercises.map(({ option, holding, volume, profit }) => [
      option.id,
      holding.side === 'LONG' ? '行权' : '履约',
      volume,
      option.strike,
      money(profit),
    ]),
  );
}

function writePositions({ holdings, contractOf, settlementOf }: StatementFacts): string {
  if (holdings.length === 0) return '';
  return textTable(
    '持仓汇总 Positions',
    ['合约', '方向', '手数', '开仓均价', '结算价'],
    holdings.map((holding) => {
      const volume = volumeOf(holding);
      const cost = holding.lots.reduce((sum, lot) => sum + lot.openPrice * lot.volume, 0);
      const { contractId, side } = holding;
      return [
        contractId,
        side === 'LONG' ? '多' : '空',
        volume,
        cost / volume,
        settlementOf(contractOf(contractId)),
      ];
    }),
  );
}
