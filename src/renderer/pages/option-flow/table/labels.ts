/**
 * Turns the raw rule ids, sides and option rights of alerts into Chinese labels and colours. A raw
 * string is first narrowed to a kind, and the kind then picks the entry of a constant table.
 * Strings that match nothing still give a result: unknown rules and sides keep their own text as
 * label, and an unknown pair of side and right counts as neutral.
 */
interface FlowLabel<Kind extends string> {
  kind: Kind;
  label: string;
}

const RISE = 'var(--zent-red)';
const FALL = 'var(--zent-green)';
const MUTED = 'var(--color-muted-foreground)';

export type OptionFlowRuleKind = 'singleTrade' | 'pctMove' | 'repeatedBurst';

/**
 * With satisfies, a kind without an entry fails to compile, while as const keeps the exact ids and
 * labels as types.
 */
export const OPTION_FLOW_RULES = {
  singleTrade: { id: 'r001_single_trade', label: '成交异动', color: 'var(--zent-yellow-amber)' },
  pctMove: { id: 'r002_1m_pct_move', label: '走势异动', color: 'var(--zent-pct-move)' },
  repeatedBurst: {
    id: 'r003_repeated_aggressive_burst',
    label: '连续成交',
    color: 'var(--zent-repeated-burst)',
  },
} as const satisfies Record<OptionFlowRuleKind, { id: string; label: string; color: string }>;

const RULE_KINDS = Object.keys(OPTION_FLOW_RULES) as OptionFlowRuleKind[];

/** The service may know more rules than we do. */
const getOptionFlowRuleKind = (ruleId: string): OptionFlowRuleKind | 'unknown' =>
  RULE_KINDS.find((kind) => OPTION_FLOW_RULES[kind].id === ruleId) ?? 'unknown';

/**
 * An unknown id serves as its own label, so r004 is shown as r004. The || rather than ?? also
 * turns an empty id into a dash.
 */
export function getOptionFlowRuleLabel(ruleId: string): FlowLabel<OptionFlowRuleKind | 'unknown'> {
  const kind = getOptionFlowRuleKind(ruleId);
  return { kind, label: kind === 'unknown' ? ruleId || '-' : OPTION_FLOW_RULES[kind].label };
}

/**
 * Undefined for an unknown rule leaves the colour to the caller.
 */
export function getRuleColor(ruleId: string): string | undefined {
  const kind = getOptionFlowRuleKind(ruleId);
  return kind === 'unknown' ? undefined : OPTION_FLOW_RULES[kind].color;
}

const SIDES = {
  ask: { label: '主买', color: RISE },
  bid: { label: '主卖', color: FALL },
  mid: { label: '中间', color: MUTED },
} as const;

type Side = keyof typeof SIDES;
/**
 * Object.hasOwn keeps inherited names such as toString from passing as sides. The case counts
 * here: ASK is unknown, though the sentiment lookup below accepts it.
 */
const isSide = (side: string): side is Side => Object.hasOwn(SIDES, side);

export const getOptionFlowSideLabel = (side: string): FlowLabel<Side | 'unknown'> =>
  isSide(side) ? { kind: side, label: SIDES[side].label } : { kind: 'unknown', label: side };

export const getSideLabel = (side: string) => ({
  ...getOptionFlowSideLabel(side),
  color: isSide(side) ? SIDES[side].color : MUTED,
});

const SENTIMENTS = {
  bullish: { label: '看涨', color: RISE, emoji: '🐂' },
  bearish: { label: '看跌', color: FALL, emoji: '🐻' },
  neutral: { label: '中性', color: MUTED, emoji: '⚖️' },
} as const;

export type Sentiment = keyof typeof SENTIMENTS;

/**
 * Keys are side and right in lower case with one space between. BID and p become "bid p", which is
 * bullish; "mid c", or "ask " with an empty right, finds nothing and falls back to neutral.
 */
const SENTIMENT_OF: Readonly<Record<string, Sentiment>> = {
  'ask c': 'bullish',
  'bid p': 'bullish',
  'bid c': 'bearish',
  'ask p': 'bearish',
};

/** What whoever pressed expects of the underlying. */
export function getOptionFlowSentimentLabel(side: string, right: string): FlowLabel<Sentiment> {
  const kind = SENTIMENT_OF[`${side} ${right}`.toLowerCase()] ?? 'neutral';
  return { kind, label: SENTIMENTS[kind].label };
}

/**
 * Spreads the whole table entry, so label, colour and emoji belong to the same kind as the plain
 * label does.
 */
export function getSentimentTag(side: string, right: string) {
  const { kind } = getOptionFlowSentimentLabel(side, right);
  return { kind, ...SENTIMENTS[kind] };
}
