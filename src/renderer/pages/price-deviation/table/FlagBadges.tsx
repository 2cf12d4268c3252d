import type { DevlensEpisode, DevlensFlagDefinition } from '@/http/deviations/deviations-contract';
import { cn } from '@/ui/cn';
import { FLAG_LABELS, FLAGS, flagExplanation } from '../model/event-texts';

interface Props {
  episode: Pick<DevlensEpisode, 'flags'>;
  definitions: readonly DevlensFlagDefinition[] | undefined;
  /** All flags, not only those that are set. */
  full?: boolean;
}

/** What makes an event doubtful. */
export function FlagBadges({ episode, definitions, full = false }: Props) {
  const shown = FLAGS.filter((code) => full || episode.flags[code]);
  if (shown.length === 0) return <span className="text-muted-foreground opacity-60">—</span>;
  return (
    <span className="inline-flex flex-wrap justify-center gap-1">
      {shown.map((code) => {
        const isSet = episode.flags[code] === true;
        const explanation = flagExplanation(
          code,
          definitions?.find((definition) => definition.code === code),
        );
        const tone = code === 'suspect_basis' ? 'border-iv/40 text-iv' : 'border-warning/40 text-warning';
        return (
          <span
            key={code}
            title={full ? `${isSet ? '已标记' : '未标记'}：${explanation}` : explanation}
            className={cn(
              'rounded-sm border px-1 text-[11px]/4 whitespace-nowrap',
              isSet ? tone : 'text-muted-foreground',
            )}
          >
            {FLAG_LABELS[code]}
          </span>
        );
      })}
    </span>
  );
}
