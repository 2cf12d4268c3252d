/*
 * Draws the table cells that turn codes of an alert into coloured labels. Each takes the alert
 * itself as its props and asks the label functions for a kind and a text; the kind then picks the
 * arrow, fill or alignment here.
 */
import { cn } from '@/ui/cn';
import { type OptionFlowItem, parseOptionFlowInstrument } from '../alerts/option-flow-item';
import {
  getOptionFlowRuleLabel,
  getRuleColor,
  getSentimentTag,
  getSideLabel,
  type Sentiment,
} from './labels';
import { RowIcon } from './RowIcon';

const FillTypeArrow = ({ direction }: { direction: 'up' | 'down' }) => (
  <RowIcon shape={direction} label={direction === 'up' ? '上涨' : '下跌'} className="inline size-3.5" />
);

/**
 * Any other fill type finds no entry and so gets no arrow.
 */
const FILL_DIRECTIONS: Readonly<Record<string, 'up' | 'down'>> = {
  ascending_fill: 'up',
  descending_fill: 'down',
};

export function RuleCell({ rule_id, fill_type = '' }: OptionFlowItem) {
  const { kind, label } = getOptionFlowRuleLabel(rule_id);
  // Both conditions must hold: `ascending_fill` on a rule of kind `repeatedBurst` gives the up
  // arrow, while the same fill on another kind gives none.
  const direction = kind === 'repeatedBurst' && FILL_DIRECTIONS[fill_type];
  return (
    <span style={{ color: getRuleColor(rule_id) }}>
      {label}
      {direction && <FillTypeArrow direction={direction} />}
    </span>
  );
}

/** Fills are darker than texts of the same meaning, so that white can be read on them. */
const SENTIMENT_FILLS: Readonly<Record<Sentiment, string>> = {
  bullish: 'bg-zent-red',
  bearish: 'bg-zent-green',
  neutral: 'bg-muted-foreground',
};

/**
 * The sentiment follows from side and right together. If the instrument can't be parsed, an empty
 * right is passed on and the pill is still drawn.
 */
export function SentimentPill({ side, instrument }: OptionFlowItem) {
  const { kind, label, emoji } = getSentimentTag(side, parseOptionFlowInstrument(instrument)?.right ?? '');
  return (
    <span className={cn('rounded-full px-2 py-0.5 text-2xs text-on-fill', SENTIMENT_FILLS[kind])}>
      {`${emoji} ${label}`}
    </span>
  );
}

/** Buys and sells stand on different sides, so that a look down the column tells who presses. */
export function SideCell({ side }: OptionFlowItem) {
  const { kind, label, color } = getSideLabel(side);
  // The alignment shows only because the span has a fixed width; one as wide as its text would
  // look the same on either side. Mid and unknown keep the centre.
  const place = { ask: 'text-right', bid: 'text-left', mid: '', unknown: '' }[kind];
  return (
    <span className={cn('inline-block w-10 text-center', place)} style={{ color }}>
      {label}
    </span>
  );
}
