import { ActionTip } from '@/components/values/ActionTip';
import {
  type GuideTerm,
  guideExample,
  guideFormula,
  guideParagraphs,
  guideTerms,
} from '../help/deviation-guide';

interface Tip {
  readonly paragraphs?: readonly string[];
  readonly formula?: string | undefined;
  readonly terms: readonly GuideTerm[];
  readonly example?: string | undefined;
}

const INTERVALS = ['首次至末次观察间隔', '时间线口径'] as const;

/** What the heads of the table explain, in the words of the help. */
export const COLUMN_TIPS = {
  detector: {
    paragraphs: guideParagraphs('structures'),
    terms: guideTerms('structures', ['单合约内在价值检查', '垂直价差定价检查', '蝶式组合定价检查']),
  },
  tier: {
    paragraphs: guideParagraphs('economics'),
    formula: guideFormula('economics'),
    terms: guideTerms('economics', ['未覆盖已计手续费']),
  },
  net_cny: {
    paragraphs: guideParagraphs('economics'),
    formula: guideFormula('economics'),
    terms: guideTerms('economics', ['扣已计手续费后偏差', '本事件历史最高值', '费用边界']),
  },
  status: { terms: guideTerms('time', ['服务状态与事件状态', '已结束观察']) },
  visible_s: {
    terms: guideTerms('time', ['观察到的累计采样时长', ...INTERVALS]),
    example: guideExample('time'),
  },
  quote_age: { terms: guideTerms('time', ['距最新行情与快照内报价时差']) },
  flags: {
    terms: guideTerms('flags', [
      '成交条件较弱 · low_liq',
      '期现价差影响 · suspect_basis',
      '买卖价差影响 · ask_driven',
      '费率待核 · fee_provisional',
      '未标记的含义',
    ]),
  },
  payoff: { terms: guideTerms('legs', ['到期情景图', '到期结构示意口径']) },
  last_seen: {
    terms: [...guideTerms('time', INTERVALS), ...guideTerms('questions', ['休市或行情更新延迟时怎么看？'])],
  },
} satisfies Record<string, Tip>;

const TipBody = ({ paragraphs, formula, terms, example }: Tip) => (
  <div className="grid gap-1.5 text-left text-xs whitespace-normal">
    {paragraphs?.map((text) => (
      <p key={text}>{text}</p>
    ))}
    {formula && <pre className="font-mono whitespace-pre-wrap">{formula}</pre>}
    {terms.map(([term, explanation]) => (
      <p key={term}>
        <b>{term}</b>
        <br />
        {explanation}
      </p>
    ))}
    {example && (
      <p>
        <b>假设示例</b>
        <br />
        {example}
      </p>
    )}
  </div>
);

export const HeaderTip = ({ label, tip }: { label: string; tip: keyof typeof COLUMN_TIPS }) => (
  <ActionTip trigger={label} content={<TipBody {...COLUMN_TIPS[tip]} />} side="bottom" />
);
