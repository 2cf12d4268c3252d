import {
  ArrowDownIcon,
  ArrowUpIcon,
  type LucideIcon,
  MinusIcon,
  TrendingDownIcon,
  TrendingUpDownIcon,
  TrendingUpIcon,
} from 'lucide-react';
import { Sentiment } from '@/strategy-core/definitions/categories';

interface SentimentOption {
  sentiment: Sentiment;
  label: string;
  /** Where there is little room. */
  shortLabel: string;
  Icon: LucideIcon;
  /** Of the icon. */
  ink: string;
  /** Of the button when it is chosen, below a white icon. */
  fill: string;
}

/** The stronger the move, the darker. */
const darker = (color: string) => `color-mix(in oklab, ${color} 72%, black)`;

/** From falling to rising. */
export const SENTIMENT_OPTIONS: readonly SentimentOption[] = [
  {
    sentiment: Sentiment.VeryBearish,
    label: '极度看跌',
    shortLabel: '极跌',
    Icon: ArrowDownIcon,
    ink: 'var(--zent-green)',
    fill: darker('var(--zent-sell)'),
  },
  {
    sentiment: Sentiment.Bearish,
    label: '看跌',
    shortLabel: '看跌',
    Icon: TrendingDownIcon,
    ink: 'var(--zent-green)',
    fill: 'var(--zent-sell)',
  },
  {
    sentiment: Sentiment.Neutral,
    label: '不涨不跌',
    shortLabel: '中性',
    Icon: MinusIcon,
    ink: 'var(--muted-foreground)',
    fill: 'var(--neutral-fill)',
  },
  {
    sentiment: Sentiment.Directional,
    label: '大涨大跌',
    shortLabel: '趋势',
    Icon: TrendingUpDownIcon,
    ink: 'var(--primary-ink)',
    fill: 'var(--primary)',
  },
  {
    sentiment: Sentiment.Bullish,
    label: '看涨',
    shortLabel: '看涨',
    Icon: TrendingUpIcon,
    ink: 'var(--zent-red)',
    fill: 'var(--zent-buy)',
  },
  {
    sentiment: Sentiment.VeryBullish,
    label: '极度看涨',
    shortLabel: '极涨',
    Icon: ArrowUpIcon,
    ink: 'var(--zent-red)',
    fill: darker('var(--zent-buy)'),
  },
];
