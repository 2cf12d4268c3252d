export interface GexTerm {
  /** As everywhere on the page. */
  label: string;
  explanation: string;
}

export const GEX_TERMS = {
  netGex: {
    label: '净GEX',
    explanation:
      '估算净 Gamma 敞口：标的变动 1% 时，期权做市商组合的 Delta 名义值理论上变动多少。正值偏向缓和波动，负值偏向放大波动。按持仓估算，并非实测。',
  },
  netGexSummed: {
    label: '各月加总',
    explanation: '主数字为该品种全部有 Gamma 的到期月之和，不只是所选月份。',
  },
  callWall: {
    label: 'Call墙',
    explanation: '所选月份看涨期权 Gamma 敞口最大的行权价。价格接近时，对冲交易可能形成阻力。',
  },
  putWall: {
    label: 'Put墙',
    explanation: '所选月份看跌期权 Gamma 敞口最大的行权价。价格接近时，对冲交易可能形成支撑。',
  },
  flip: {
    label: 'Gamma翻转',
    explanation: '估算净 Gamma 由正转负（或由负转正）的价位，是两种波动环境的大致分界。',
  },
  wall: { label: '关卡', explanation: 'Call墙或 Put墙，即 Gamma 敞口最集中的行权价。' },
  spot: { label: '现价', explanation: '标的最新成交价。' },
  gammaShare: { label: 'Gamma占比', explanation: '该到期月在品种全部 Gamma 敞口中所占的份额。' },
  flow: {
    label: 'Gamma 变化',
    explanation: '最近几个时间窗口内，估算净 GEX 的变化，以及变化最大的行权价。',
  },
  levelsMonthScope: {
    label: '关卡所属月份',
    explanation: 'Call墙、Put墙与 Gamma翻转只属于所选到期月，不随各月加总。',
  },
} as const satisfies Record<string, GexTerm>;

export const termHover = ({ explanation }: GexTerm): string => explanation;
