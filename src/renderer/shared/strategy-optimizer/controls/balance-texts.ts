/** What the balance of return and chance stands for; the first whose `max` isn't below it. */
export const VALUE_DESCRIPTIONS: readonly { max: number; label: string }[] = [
  { max: 20, label: '最大收益优先' },
  { max: 40, label: '收益为主' },
  { max: 60, label: '平衡策略' },
  { max: 80, label: '胜率为主' },
  { max: 100, label: '最大胜率优先' },
];

export const STRATEGY_OPTIMIZER_HELP = {
  profitChanceBalance: {
    title: '收益与胜率的平衡',
    description:
      '在期权交易中，高收益往往伴随着低胜率，而高胜率通常意味着收益有限。通过调节滑块，您可以根据个人风险偏好找到最适合的平衡点。',
    sections: [
      {
        title: '收益率 (ROI)',
        content:
          '指策略在目标价格下的投资回报率。收益率越高，潜在利润越大，但通常胜率较低，风险也更高。适合风险承受能力强、追求高回报的市场参与者。',
      },
      {
        title: '胜率 (Chance of Profit)',
        content:
          '指策略在到期时获得盈利的概率。胜率越高，交易成功的可能性越大，但通常收益有限。适合稳健型市场参与者，注重资金安全和稳定收益。',
      },
      { title: '如何选择平衡点', content: '不同的人应该根据自己的风险偏好选择更适合自己的策略组合。' },
    ],
  },
} as const;
