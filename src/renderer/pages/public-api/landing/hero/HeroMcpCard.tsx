/*
 * Draws a chat window whose six parts fade in one after another: question, tool names, figures,
 * history chart, two smaller charts and conclusions. The hook supplies the step reached, and the
 * local helper part compares it with each part's own number. Everything is rendered from the start
 * and merely transparent, so the window doesn't grow while it unfolds. The texts and figures are
 * constants, and no tool is called.
 */
import {
  BookCopyIcon,
  CalendarClockIcon,
  CheckIcon,
  EllipsisIcon,
  MessageCircleIcon,
  PlusIcon,
  SparklesIcon,
} from 'lucide-react';
import { type ReactNode, useEffect, useState } from 'react';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { cn } from '@/ui/cn';
import { HeroAtmHistoryChart, HeroSmileChart, HeroTermBars } from './SampleCharts';

/**
 * The const assertion keeps each row a pair, so the icon can be taken out as a component and not
 * as a mix of string and component. The label is also the key.
 */
const NAVIGATION = [
  ['新任务', PlusIcon],
  ['助手', MessageCircleIcon],
  ['专家 / Skills', SparklesIcon],
  ['定时任务', CalendarClockIcon],
  ['资料库', BookCopyIcon],
  ['更多', EllipsisIcon],
] as const;

/**
 * These names are just shown with a tick, and also serve as keys.
 */
const TOOLS = ['get_volatility_summary', 'get_atmv_series', 'get_volatility_term_structure'];

/**
 * The third item is the colour class of the value. The values are plain text and come back in
 * CONCLUSIONS: 22.8%, 19.7% and 31% have to be changed in both places.
 */
const FIGURES = [
  ['当前 ATM IV', '22.8%', 'text-code-option'],
  ['一年分位数', '约 31%', 'text-on-fill'],
  ['区间（低-高）', '17.2% – 56.7%', 'text-on-fill'],
  ['RV22 现值', '19.7%', 'text-code-plain'],
] as const;

const CONCLUSIONS = [
  ['绝对水平不贵', '一年分位约 31%，处历史中低位。'],
  ['IV 略高于 RV', 'ATM 22.8% vs RV22 19.7%，期权偏贵于已实现。'],
  ['期限结构温和上倾', '远月贵约 1–1.1 个点，略呈 contango。'],
] as const;

/**
 * Part 4 wears this itself because it is a single card; parts 3, 5 and 6 put it on the cards
 * inside them.
 */
const CARD = 'rounded-lg border border-code-line bg-code-line/30 p-3';
/**
 * Must equal the highest number given to part. A part numbered 7 would stay transparent, even for
 * users who want no motion.
 */
const LAST_STEP = 6;
/**
 * Longer than the 500 ms fade, so one part is fully there before the next begins. Five waits take
 * the window from step 1 to 6 in about 3.5 seconds.
 */
const STEP_MS = 700;

/** The conversation unfolds once, and stands whole for users who want no motion. */
function useConversationStep(): number {
  const isStill = usePrefersReducedMotion();
  // Starts at 1 so that the question is there on the first render.
  const [step, setStep] = useState(1);
  useEffect(() => {
    // No timer is set at the last step, which ends the sequence for as long as the card stays
    // mounted.
    if (isStill || step >= LAST_STEP) return;
    const timer = setTimeout(() => setStep(step + 1), STEP_MS);
    return () => clearTimeout(timer);
  }, [isStill, step]);
  // The stored step is left alone, so if the user allows motion again the conversation goes on
  // from where it was.
  return isStill ? LAST_STEP : step;
}

/** What an assistant makes of the data: a sample conversation in the window of a made-up app. */
export function HeroMcpCard() {
  const reached = useConversationStep();
  // At step 3 parts 1 to 3 are opaque and 4 to 6 transparent. Opacity keeps their space, and also
  // leaves them readable to screen readers before they fade in.
  const part = (step: number, content: ReactNode, className?: string) => (
    <div
      className={cn(
        'transition-opacity duration-500 motion-reduce:transition-none',
        reached < step && 'opacity-0',
        className,
      )}
    >
      {content}
    </div>
  );
  return (
    <aside
      aria-label="Agent 应用窗示意"
      className="mx-auto flex w-full max-w-270 overflow-hidden rounded-xl border border-code-line bg-code-ground text-left text-xs text-code-string shadow-float"
    >
      <div className="hidden w-44 shrink-0 flex-col gap-1 border-r border-code-line p-3 @3xl:flex">
        {NAVIGATION.map(([label, Icon]) => (
          <span key={label} className="flex items-center gap-2 px-2 py-1.5 text-code-plain">
            <Icon aria-hidden="true" className="size-3.5" />
            {label}
          </span>
        ))}
        <span className="mt-3 rounded-md bg-code-line/50 p-2">
          查看 AU 近月期权波动率及历史比较
          <span className="mt-1 block text-2xs text-code-plain">刚刚</span>
        </span>
      </div>
      <div className="flex min-w-0 flex-1 flex-col gap-3 p-4">
        {part(
          1,
          '请用 Quorvane MCP 数据，帮我看 AU 近月期权波动率：ATM 隐波、曲面形态，以及相对历史贵不贵；用图表和几句结论说明。',
          'ml-auto max-w-lg rounded-lg bg-hero-ground p-3 leading-5',
        )}
        {part(
          2,
          TOOLS.map((tool) => (
            <span key={tool} className="flex items-center gap-1.5 font-mono text-2xs text-code-plain">
              <CheckIcon aria-hidden="true" className="size-3 text-code-number" />
              {tool}
            </span>
          )),
          'flex flex-wrap gap-x-4 gap-y-1',
        )}
        {part(
          3,
          <>
            <p className="mb-2">已通过 Quorvane MCP 取数，并整理成下面几张图。</p>
            <div className="grid grid-cols-2 gap-2 @3xl:grid-cols-4">
              {FIGURES.map(([label, value, look]) => (
                <div key={label} className={CARD}>
                  <p className="text-2xs text-code-plain">{label}</p>
                  <p className={cn('mt-1 text-sm font-bold whitespace-nowrap', look)}>{value}</p>
                </div>
              ))}
            </div>
          </>,
        )}
        {part(4, <HeroAtmHistoryChart />, CARD)}
        {part(
          5,
          <>
            <div className={CARD}>
              <HeroSmileChart />
            </div>
            <div className={CARD}>
              <HeroTermBars />
            </div>
          </>,
          'grid gap-3 @3xl:grid-cols-2',
        )}
        {part(
          6,
          CONCLUSIONS.map(([title, detail]) => (
            <div key={title} className={CARD}>
              <p className="font-bold text-on-fill">{title}</p>
              <p className="mt-1 text-2xs leading-4 text-code-plain">{detail}</p>
            </div>
          )),
          'grid gap-2 @3xl:grid-cols-3',
        )}
      </div>
    </aside>
  );
}
