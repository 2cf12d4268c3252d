import { XIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import type { DevlensCatalog } from '@/http/deviations/deviation-queries';
import type { DevlensEpisode, DevlensLeg } from '@/http/deviations/deviations-contract';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { PayoffChart } from '../drawings/PayoffDrawings';
import { type DisplayState, episodeLabel, episodeStatusClassName } from '../model/event-state';
import {
  bjTime,
  detectorNameOf,
  FLAG_EXPLANATIONS,
  FLAG_LABELS,
  FLAGS,
  money,
  number,
  percent,
  type SymbolNames,
  seconds,
  seriesLabel,
} from '../model/event-texts';
import { FlagBadges } from '../table/FlagBadges';
import { Timeline } from './Timeline';

const Section = ({ title, hint, children }: { title: string; hint?: string; children: ReactNode }) => (
  <section className="grid gap-2 border-b p-3 last:border-b-0">
    <h3 className="flex justify-between font-medium">
      {title}
      {hint && <span className="font-mono font-normal text-muted-foreground">{hint}</span>}
    </h3>
    {children}
  </section>
);

const Metric = ({ label, value, emphasize }: { label: string; value: string; emphasize?: boolean }) => (
  <p>
    <span className="block text-[11px] text-muted-foreground">{label}</span>
    <span className={cn('font-mono text-xs', emphasize ? 'font-semibold' : 'text-foreground/90')}>
      {value}
    </span>
  </p>
);

const Leg = ({ series, leg: { side, qty, strike, opt, px } }: { series: string; leg: DevlensLeg }) => (
  <li className="flex justify-between gap-2 font-mono">
    <span>
      <span className={side === 'ask' ? 'text-up' : 'text-down'}>{side === 'ask' ? '买入' : '卖出'}</span>{' '}
      {qty ?? '—'}
      {' × '}
      {series}-{opt}-{strike}
    </span>
    <span title={side === 'ask' ? '卖一价' : '买一价'}>{px ?? '—'}</span>
  </li>
);

function FlagExplanations({ episode, catalog }: { episode: DevlensEpisode; catalog?: DevlensCatalog }) {
  return FLAGS.map((code) => {
    const definition = catalog?.flags.find((flag) => flag.code === code);
    return (
      <details key={code} className="text-muted-foreground">
        <summary className="cursor-pointer">
          {FLAG_LABELS[code]}：{FLAG_EXPLANATIONS[code]}
        </summary>
        <div className="mt-1 grid gap-1 pl-3">
          {definition?.meaning_zh && <p>接口解释：{definition.meaning_zh}</p>}
          {definition?.trigger_zh && <p>触发条件：{definition.trigger_zh}</p>}
          {code === 'low_liq' && (
            <p>
              本事件各腿最大相对买卖价差 {percent(episode.max_rel_spread)}；最低持仓量{' '}
              {number(episode.min_oi)} 手。缺失报价或持仓量需查看逐腿明细。
            </p>
          )}
        </div>
      </details>
    );
  });
}

interface Props {
  episode: DevlensEpisode;
  /** The feed still has it; else this is how it was last seen. */
  isListed: boolean;
  catalog: DevlensCatalog | undefined;
  names: SymbolNames;
  state: DisplayState;
  onClose: () => void;
}

/** One event. All but its course comes from its row, so that no figure is older than another. */
export function Details({ episode, isListed, catalog, names, state, onClose }: Props) {
  const { legs = [], economics } = episode;
  // What the feed has lost can't be seen any more.
  const known = isListed ? state : 'closed';
  return (
    <article className="text-xs">
      <header className="sticky top-0 flex items-center gap-2 border-b bg-card px-3 py-2">
        <h2 className="min-w-0 truncate text-sm font-semibold">{seriesLabel(episode, names)}</h2>
        <span
          className={cn('rounded-sm border px-1.5 whitespace-nowrap', episodeStatusClassName(episode, known))}
        >
          {episodeLabel(episode, known)}
        </span>
        <Button variant="ghost" size="icon-xs" className="ml-auto" aria-label="关闭详情" onClick={onClose}>
          <XIcon />
        </Button>
      </header>
      <Section title="偏差" hint={bjTime(episode.last_seen_ms)}>
        <p className="text-muted-foreground">{detectorNameOf(catalog?.detectors, episode.detector)}</p>
        <div className="grid grid-cols-2 gap-2">
          <Metric label="扣已计手续费后偏差（元/组）" value={money(episode.net_cny)} emphasize />
          <Metric label="已计手续费（元/组）" value={money(economics?.fee_cny)} />
          <Metric label="累计采样时长" value={seconds(episode.visible_s)} />
          <Metric label="快照内最旧报价时差" value={seconds(episode.max_quote_age_s)} />
        </div>
      </Section>
      <Section title="各腿报价" hint={economics ? `乘数 ${number(economics.mult)}` : undefined}>
        <ul className="grid gap-1">
          {legs.map((leg) => (
            <Leg key={`${leg.opt}${leg.strike}${leg.side}`} series={episode.series} leg={leg} />
          ))}
        </ul>
      </Section>
      <Section title="到期损益示意">
        <PayoffChart {...episode} />
      </Section>
      <Section title="时间线">
        <Timeline episode={episode} isListed={isListed} />
      </Section>
      <Section title="标记">
        <div>
          <FlagBadges episode={episode} definitions={catalog?.flags} full />
        </div>
        <FlagExplanations episode={episode} catalog={catalog} />
      </Section>
    </article>
  );
}
