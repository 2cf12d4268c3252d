/*
 * Turns the sign of the net exposure into a small badge with a tip that explains it. One record
 * supplies the badge's text and colours and the three lines of the tip, so they cannot contradict
 * each other.
 */
import { useTipPress } from '@/components/values/use-tip-press';
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { isPerceptibleBn } from '../records/gex-values';

/**
 * The two entries mirror each other: hedging against the move dampens it, hedging along with it
 * amplifies it. A change to one tendency needs the opposite change in the other.
 */
const REGIMES = {
  positive: {
    text: '正 Gamma',
    look: 'border-up/40 bg-up-soft text-up',
    status: '估算净 Gamma 为正',
    tendency: '理论对冲为逆势：上涨时卖出，下跌时买入',
    conclusion: '波动倾向于被缓和，价格更易在关卡之间往返',
  },
  negative: {
    text: '负 Gamma',
    look: 'border-down/40 bg-down-soft text-down',
    status: '估算净 Gamma 为负',
    tendency: '理论对冲为顺势：上涨时买入，下跌时卖出',
    conclusion: '波动倾向于被放大，突破关卡后更易延续',
  },
} as const;

/** None for a value that is too small to matter. */
const selectGammaRegimeView = (netGexBn: number) =>
  isPerceptibleBn(netGexBn) ? REGIMES[netGexBn < 0 ? 'negative' : 'positive'] : null;

/** What the sign of the net exposure means for the price. */
export function GammaRegimeChip({ netGexBn }: { netGexBn: number }) {
  const press = useTipPress();
  const view = selectGammaRegimeView(netGexBn);
  // Stands after the hook, since React needs the same hooks on each render, also when the value
  // moves in and out of the range that counts as perceptible.
  if (!view) return null;
  const { text, look, status, tendency, conclusion } = view;
  return (
    <Tooltip {...press.tip}>
      <TooltipTrigger asChild>
        <button
          type="button"
          className={cn('cursor-help rounded-sm border px-1.5 text-2xs leading-4 font-medium', look)}
          {...press.trigger}
        >
          {text}
        </button>
      </TooltipTrigger>
      <TooltipContent side="top" className="grid gap-1">
        <p className="font-semibold">{status}</p>
        <p>{tendency}</p>
        <p>{conclusion}</p>
      </TooltipContent>
    </Tooltip>
  );
}
