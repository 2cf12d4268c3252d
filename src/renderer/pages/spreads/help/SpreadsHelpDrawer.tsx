import type { ReactNode } from 'react';
import { Button } from '@/ui/Button';
import { FeatureHelpDrawer } from '../../../ground/help/drawer/FeatureHelpDrawer';
import { trackGexSpreadsActivated } from '../../../ground/session/page-events';
import { SpreadIcon } from '../../../shared/spread-matrix/views/SpreadIcon';
import { PositionExample } from './PositionExample';

const Text = ({ lines }: { lines: readonly string[] }) => (
  <div className="grid gap-2 text-sm/6">
    {lines.map((line) => (
      <p key={line}>{line}</p>
    ))}
  </div>
);

const position = {
  id: 'position',
  title: '历史位置怎么算？',
  content: (
    <div className="grid gap-3">
      <Text
        lines={[
          '把今天的价差放回往年：取每一年距交割月相同天数、前后 7 天内的价差，数一数有多少低于现在。各年权重相同。',
          '10% 及以下、90% 及以上称为“历史两端”。可比年份太少时不给出位置，显示“样本不足”。',
        ]}
      />
      <PositionExample />
    </div>
  ),
};

const colors = {
  id: 'colors',
  title: '颜色代表什么？',
  content: (
    <Text
      lines={[
        '颜色只表示位置：绿色为历史低位，红色为历史高位，越深越靠近两端。它不表示涨跌，也不是买卖建议。',
        '“全历史 / 近五年”切换用于比较的年份。上方的数字筛选不会移走组合，只把不符合的变淡。',
      ]}
    />
  ),
};

const sources = {
  id: 'sources',
  title: '价格从哪里来，有多新？',
  content: (
    <Text
      lines={[
        '价差用两个合约最近一分钟的成交价相减；成交稀少的合约改用盘口观测到的价格，并注明“CTP观测”。两腿时间相差较大时，先看“时差”再下结论。',
        '右上角显示最近完成的分钟，点开可看每个环节的时间。刷新失败时保留上一次读到的数据，并说明原因。',
      ]}
    />
  ),
};

const HELPS = {
  calendar: {
    title: '同品种跨月使用说明',
    intro: '同一品种两个交割月的价差：近月减远月。看它在往年同一时候处于什么位置。',
    sections: [
      {
        id: 'tiles',
        title: '方块怎么看？',
        content: (
          <Text
            lines={[
              '“05→09”表示 5 月合约减 9 月合约；“次年”表示远月在下一年交割。右上为历史位置，右下为当前价差。',
              '价差为正，近月比远月贵；为负，近月比远月便宜。',
              '点击方块查看两个合约、历年曲线与变化；点“放大”查看该品种全部近月与远月的对照表。',
            ]}
          />
        ),
      },
      position,
      colors,
      {
        id: 'watch',
        title: '怎样只看几个组合？',
        content: (
          <Text
            lines={[
              '在详情右上角点“关注”，再打开“只看关注”。关注在离开本页前有效。',
              '搜索可写多个词，例如“棕榈 05”：品种和月份都符合的组合才会留下。',
            ]}
          />
        ),
      },
      sources,
    ] as { id: string; title: string; content: ReactNode }[],
  },
  intercommodity: {
    title: '跨品种同月使用说明',
    intro: '两个相关品种在同一交割月的价差：A 减 B。用来比较上下游、替代品之间谁强谁弱。',
    sections: [
      {
        id: 'tiles',
        title: '方块与矩阵怎么看？',
        content: (
          <Text
            lines={[
              '每张卡片是一对品种，每个方块是一个交割月：“2605”为 2026 年 5 月。价差按合约报价单位直接相减，不按手数折算。',
              '“月份矩阵”把所有组合与交割月排成一张表；在详情中点“在矩阵中定位”可回到它所在的位置。',
            ]}
          />
        ),
      },
      {
        id: 'charts',
        title: '详情里的三张图',
        content: (
          <Text
            lines={[
              '同期区间：阴影为往年同一时候多数价差所在的范围（P10–P90），实线为今年。',
              '历年对照：各年按距交割月的天数叠在一起，点年份可隐藏。',
              '当日分钟：今天的价差走势；有分钟缺失时线会断开。',
            ]}
          />
        ),
      },
      position,
      colors,
      sources,
    ] as { id: string; title: string; content: ReactNode }[],
  },
};

export function SpreadsHelpDrawer({ kind }: { kind: keyof typeof HELPS }) {
  return (
    <FeatureHelpDrawer
      {...HELPS[kind]}
      sectionIdPrefix="spreads-help-"
      onOpenChange={(open) => open && trackGexSpreadsActivated('guide_opened')}
      trigger={
        <Button variant="ghost" size="xs">
          <SpreadIcon kind="help" />
          使用说明
        </Button>
      }
    />
  );
}
