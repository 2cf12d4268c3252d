import { StarIcon } from 'lucide-react';
import type { DataTableColumn } from '@/components/data-table/table-model';
import type { DevlensCatalog } from '@/http/deviations/deviation-queries';
import type { DevlensEpisode } from '@/http/deviations/deviations-contract';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { PayoffSparkline } from '../drawings/PayoffDrawings';
import {
  type DisplayState,
  episodeLabel,
  episodeStatusClassName,
  isCurrent,
  shortEpisodeLabel,
} from '../model/event-state';
import {
  bjTime,
  detectorNameOf,
  money,
  type SymbolNames,
  seconds,
  seriesLabel,
  symbolName,
} from '../model/event-texts';
import { type COLUMN_TIPS, HeaderTip } from './column-tips';
import { FlagBadges } from './FlagBadges';

type Column = DataTableColumn<DevlensEpisode>;

export interface FeedContext {
  readonly catalog: DevlensCatalog | undefined;
  readonly names: SymbolNames;
  readonly state: DisplayState;
  readonly watched: ReadonlySet<string>;
  readonly onToggleWatch: (id: string) => void;
}

const right = { align: 'right' } as const;
const center = { align: 'center' } as const;

const explained = (label: string, tip: keyof typeof COLUMN_TIPS): Pick<Column, 'label' | 'header'> => ({
  label,
  header: () => <HeaderTip label={label} tip={tip} />,
});

function amountTone(episode: DevlensEpisode, state: DisplayState): string {
  if (!isCurrent(episode, state)) return 'text-muted-foreground';
  return episode.tier === 'gross' ? 'text-warning' : 'text-down';
}

function WatchButton({ label, watched, onClick }: { label: string; watched: boolean; onClick: () => void }) {
  return (
    <Button
      variant="ghost"
      size="icon-xs"
      aria-label={`${watched ? '取消收藏' : '收藏'} ${label}`}
      aria-pressed={watched}
      onClick={(event) => {
        event.stopPropagation();
        onClick();
      }}
    >
      <StarIcon className={watched ? 'fill-warning text-warning' : 'text-muted-foreground'} />
    </Button>
  );
}

/** Lets a kind of check go on in a second line where a new word begins. */
const breakable = (name: string) => name.replace(/(?=(定价|内在价值)检查$)/, '\u200b');

export function createFeedColumns({ catalog, names, state, watched, onToggleWatch }: FeedContext): Column[] {
  return [
    {
      id: 'series',
      label: '品种',
      size: 84,
      accessorFn: (episode) => seriesLabel(episode, names),
      cell({ row: { original: episode } }) {
        const name = symbolName(episode, names);
        return (
          <span className="block">
            <span className="block truncate">{name || episode.series}</span>
            {name && (
              <span className="block font-mono text-[11px] text-muted-foreground uppercase">
                {episode.series}
              </span>
            )}
          </span>
        );
      },
    },
    {
      id: 'detector',
      ...explained('检查类型', 'detector'),
      size: 132,
      meta: right,
      accessorFn: ({ detector }) => detector,
      cell: ({ row: { original } }) => (
        <span className="break-keep whitespace-normal text-muted-foreground">
          {breakable(detectorNameOf(catalog?.detectors, original.detector))}
        </span>
      ),
    },
    {
      id: 'tier',
      ...explained('已计手续费覆盖', 'tier'),
      size: 124,
      meta: right,
      accessorFn: ({ tier }) => tier,
      cell({ row: { original } }) {
        if (original.tier === null) return '—';
        return original.tier === 'gross' ? (
          <span className="block whitespace-normal text-warning">
            未覆盖
            {original.tier_note && (
              <span className="block text-[11px]/4">接口说明：{original.tier_note}</span>
            )}
          </span>
        ) : (
          <span className="text-down">扣费后仍有偏差</span>
        );
      },
    },
    {
      id: 'net_cny',
      ...explained('扣已计手续费后偏差（元/组）', 'net_cny'),
      size: 178,
      meta: right,
      accessorFn: ({ net_cny }) => net_cny,
      cell: ({ row: { original } }) => (
        <span className={cn('font-mono font-semibold', amountTone(original, state))}>
          {money(original.net_cny)}
        </span>
      ),
    },
    {
      id: 'status',
      ...explained('状态', 'status'),
      size: 96,
      meta: right,
      accessorFn: ({ status }) => status,
      cell: ({ row: { original } }) => (
        <span title={episodeLabel(original, state)} className={episodeStatusClassName(original, state)}>
          {shortEpisodeLabel(original, state)}
        </span>
      ),
    },
    {
      id: 'visible_s',
      ...explained('累计采样时长', 'visible_s'),
      size: 112,
      meta: right,
      accessorFn: ({ visible_s }) => visible_s,
      cell: ({ row: { original } }) => (
        <span className="font-mono text-muted-foreground">{seconds(original.visible_s)}</span>
      ),
    },
    {
      id: 'quote_age',
      ...explained('快照内最旧报价时差', 'quote_age'),
      size: 148,
      meta: right,
      accessorFn: ({ max_quote_age_s }) => max_quote_age_s,
      cell: ({ row: { original } }) => seconds(original.max_quote_age_s),
    },
    {
      id: 'flags',
      ...explained('标记', 'flags'),
      size: 128,
      meta: center,
      cell: ({ row: { original } }) => <FlagBadges episode={original} definitions={catalog?.flags} />,
    },
    {
      id: 'payoff',
      ...explained('到期损益示意', 'payoff'),
      size: 166,
      meta: center,
      cell: ({ row: { original } }) => <PayoffSparkline {...original} />,
    },
    {
      id: 'last_seen',
      ...explained('末次观察', 'last_seen'),
      size: 116,
      meta: center,
      accessorFn: ({ last_seen_ms }) => last_seen_ms,
      cell: ({ row: { original } }) => (
        <span className="font-mono text-muted-foreground">{bjTime(original.last_seen_ms)}</span>
      ),
    },
    {
      id: 'watch',
      header: '',
      size: 36,
      meta: right,
      cell: ({ row: { original } }) => (
        <WatchButton
          label={seriesLabel(original, names)}
          watched={watched.has(original.id)}
          onClick={() => onToggleWatch(original.id)}
        />
      ),
    },
  ];
}
