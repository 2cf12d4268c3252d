import type { DayNumber } from '../calendar/trading-days';
import { driftAt, hashOf, type Key, normalAt } from '../random-stream';

/** What one broker's clients hold in a contract at the end of a trading day, in lots. */
export interface Seat {
  broker: string;
  long: number;
  short: number;
  /** Against the trading day before. */
  longChange: number;
  shortChange: number;
}

/** Invented houses; the first ones are the largest. */
const BROKERS = (
  '华宸期货 东麓期货 国岳期货 中澜期货 永衡期货 银桥期货 海川期货 信朗期货 广陵期货 南屿期货 ' +
  '方策期货 瑞禾期货 浙澄期货 鲁桓期货 金栈期货 新樾期货 五麦期货 申岑期货 徽杉期货 宏壑期货 ' +
  '一衡期货 长汀期货 平澹期货 光砚期货 兴汶期货 建渡期货 物栎期货 弘苇期货 迈陇期货 创泽期货'
).split(' ');

/** The exchanges' lists show only the large part of a contract. */
const SHOWN_SHARE = 0.78;

/** `interestOn` tells the contract's open interest at the end of a trading day. */
export function seatsOf(
  seed: Key,
  contract: string,
  day: DayNumber,
  interestOn: (day: DayNumber) => number,
): Seat[] {
  const held = (side: string, on: DayNumber) => {
    const weights = BROKERS.map((broker, rank) => {
      const hash = hashOf(seed, 'seat', side, contract, broker);
      return Math.exp(-rank / 11 + 0.7 * normalAt(hash, 0) + 0.12 * driftAt(hash, on, 6));
    });
    const sum = weights.reduce((total, weight) => total + weight, 0);
    return weights.map((weight) => Math.floor((interestOn(on) * SHOWN_SHARE * weight) / sum));
  };
  const [long, short] = [held('long', day), held('short', day)];
  const [longBefore, shortBefore] = [held('long', day - 1), held('short', day - 1)];
  return BROKERS.map((broker, i) => ({
    broker,
    long: long[i]!,
    short: short[i]!,
    longChange: long[i]! - longBefore[i]!,
    shortChange: short[i]! - shortBefore[i]!,
  }));
}
