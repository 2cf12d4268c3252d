/*
 * Picks the usable row from an account query and lays it out as lines of a sum. A table of signed
 * terms drives the arithmetic, and one running total passes through its blocks, so their order is
 * part of the calculation. Lines that are merely informative are added afterwards and do not touch
 * the total.
 */
import type { AccountDetail } from '@/ctp-trading/requests/bank-transfer';

export interface FundLine {
  /**
   * An empty sign marks a line without an operator; in the sums it counts as plus.
   */
  readonly sign: '' | '+' | '-' | '=';
  readonly label: string;
  readonly amount: number;
}

/** Yuan first; blank rows and those that carry an error are none. */
export function pickAccountDetailRow(rows: readonly AccountDetail[]): AccountDetail | undefined {
  const usable = rows.filter(({ currencyId, errorId }) => currencyId !== '' && errorId === 0);
  // Without a yuan row the first usable one is taken; with no usable row the result is undefined.
  return usable.find(({ currencyId }) => currencyId === 'CNY' || currencyId === 'RMB') ?? usable[0];
}

/**
 * Order matters between blocks, since each result is the starting amount of the next.
 */
const TERMS: readonly {
  readonly result: string;
  readonly terms: readonly (readonly [sign: '' | '+' | '-', label: string, field: keyof AccountDetail])[];
}[] = [
  {
    terms: [
      ['', '上次结算准备金', 'preBalance'],
      ['-', '上次信用额度', 'preCredit'],
      ['-', '上次质押金额', 'preMortgage'],
      ['+', '质押金额', 'mortgage'],
      ['-', '今日出金', 'withdraw'],
      ['+', '今日入金', 'deposit'],
    ],
    result: '静态权益',
  },
  {
    terms: [
      ['+', '平仓盈亏', 'closeProfit'],
      ['+', '持仓盈亏', 'positionProfit'],
      ['+', '权利金', 'cashIn'],
      ['-', '手续费', 'commission'],
      ['+', '上次货币质入金额', 'preFundMortgageIn'],
      ['-', '上次货币质出金额', 'preFundMortgageOut'],
      ['+', '货币质入金额', 'fundMortgageIn'],
      ['+', '货币质出金额', 'fundMortgageOut'],
    ],
    result: '动态权益',
  },
  {
    terms: [
      ['-', '占用保证金', 'currMargin'],
      ['-', '冻结保证金', 'frozenMargin'],
      ['-', '冻结手续费', 'frozenCommission'],
      ['-', '交割保证金', 'deliveryMargin'],
      ['-', '冻结权利金', 'frozenCash'],
      ['+', '信用金额', 'credit'],
      ['-', '货币质押余额', 'fundMortgageAvailable'],
    ],
    result: '可用资金',
  },
];

/**
 * Shown below the third result, but not part of it.
 */
const OTHER_FUNDS: readonly (readonly [label: string, field: keyof AccountDetail])[] = [
  ['保底资金', 'reserve'],
  ['可取资金', 'withdrawQuota'],
];
const PLEDGED_FUNDS: typeof OTHER_FUNDS = [
  ['货币质押余额', 'fundMortgageAvailable'],
  ['可质押货币余额', 'mortgageableFund'],
];

/** How the account's money adds up, each block from the result of the one before it. */
export function accountDetailBlocks(row: AccountDetail): readonly (readonly FundLine[])[] {
  const amountOf = (field: keyof AccountDetail) => Number(row[field]);
  const plain = ([label, field]: (typeof OTHER_FUNDS)[number]): FundLine => ({
    sign: '',
    label,
    amount: amountOf(field),
  });
  // Declared outside the map on purpose: resetting it per block would cut the chain. With
  // preBalance 1000, withdraw 200 and deposit 50 the first result is 850; closeProfit 30 and
  // commission 5 make 875; currMargin 300 leaves 575.
  let total = 0;
  const sums = TERMS.map(({ terms, result }): FundLine[] => {
    // Lines keep the amount as it was delivered; the sign is applied only while adding up.
    const lines = terms.map(([sign, label, field]) => ({ sign, label, amount: amountOf(field) }));
    for (const { sign, amount } of lines) total += sign === '-' ? -amount : amount;
    return [...lines, { sign: '=', label: result, amount: total }];
  });
  const [fixed = [], dynamic = [], available = []] = sums;
  return [fixed, dynamic, [...available, ...OTHER_FUNDS.map(plain)], PLEDGED_FUNDS.map(plain)];
}
