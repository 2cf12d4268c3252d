/** What a refused login means for the next try. */
export type LoginRefusal =
  /** Name, password or authentication are wrong, or the account is locked: another try may lock it for good. */
  | 'final'
  /** The broker asks for another password first. */
  | 'must-change-password'
  /** The front is busy or has only just started: later it will do. */
  | 'not-yet'
  | 'other';

/** The counters' own numbers for some refusals differ from broker to broker; their words do not. */
const WORDS: readonly (readonly [RegExp, LoginRefusal])[] = [
  [/必须修改(密码|口令)/, 'must-change-password'],
  [/系统忙|没有初始化|前置不活跃|未就绪|稍后/, 'not-yet'],
  [/不合法的登录|认证失败|密码|口令|冻结|锁定|禁止|找不到/, 'final'],
];

export function readLoginRefusal(words: string): LoginRefusal {
  return WORDS.find(([pattern]) => pattern.test(words))?.[1] ?? 'other';
}
