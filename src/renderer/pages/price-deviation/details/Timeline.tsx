import { useQuery } from '@tanstack/react-query';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { useLastAnswer } from '@/components/query-state/use-last-answer';
import { devlensQueries } from '@/http/deviations/deviation-queries';
import type { DeviationTimelinePoint, DevlensEpisode } from '@/http/deviations/deviations-contract';
import { bjTime, money } from '../model/event-texts';

const [WIDTH, HEIGHT] = [380, 70];

function Course({ points }: { points: readonly DeviationTimelinePoint[] }) {
  const [first, last] = [points[0], points.at(-1)];
  if (!first || !last) return <p className="text-muted-foreground">没有观测记录</p>;
  const values = points.map(({ net_cny }) => net_cny);
  const [low, high] = [Math.min(0, ...values), Math.max(0, ...values)];
  const xOf = (time: number) => ((time - first.ts_ms) / (last.ts_ms - first.ts_ms || 1)) * WIDTH;
  const yOf = (value: number) => HEIGHT - 2 - ((value - low) / (high - low || 1)) * (HEIGHT - 4);
  return (
    <figure>
      <figcaption className="flex justify-between text-muted-foreground">
        <span>元/组</span>
        <span>最高 {money(Math.max(...values))}</span>
      </figcaption>
      <svg
        role="img"
        aria-label="观测到的扣费后偏差"
        viewBox={`0 0 ${WIDTH} ${HEIGHT}`}
        className="my-1 w-full fill-none"
      >
        <line x1={0} x2={WIDTH} y1={yOf(0)} y2={yOf(0)} strokeDasharray="4 4" className="stroke-border" />
        <polyline
          points={points.map(({ ts_ms, net_cny }) => `${xOf(ts_ms)},${yOf(net_cny)}`).join(' ')}
          className="stroke-pro-gamma"
          strokeWidth={1.5}
          strokeLinejoin="round"
        />
        {points.length === 1 && <circle cx={2} cy={yOf(first.net_cny)} r={2} className="fill-pro-gamma" />}
      </svg>
      <div className="flex justify-between font-mono text-muted-foreground">
        <span>{bjTime(first.ts_ms)}</span>
        <span>{bjTime(last.ts_ms)}</span>
      </div>
    </figure>
  );
}

interface Props {
  episode: DevlensEpisode;
  /** The service still knows the event. */
  isListed: boolean;
}

/** How the deviation went, as far as it was seen. Each event has one of its own. */
export function Timeline({ episode, isListed }: Props) {
  const query = useQuery({
    ...devlensQueries.timeline(episode.id, episode.last_seen_ms ?? 0),
    enabled: isListed,
  });
  // The course until the observation before it.
  const { data } = useLastAnswer(query);
  if (data) {
    return (
      <>
        {query.isError && (
          <RetryNotice onRetry={query.refetch} className="mx-0 mt-0 mb-2">
            最近的观测加载失败
          </RetryNotice>
        )}
        <Course points={data} />
      </>
    );
  }
  if (query.isError) return <LoadFailed title="明细暂不可用，请稍后重试详情。" onRetry={query.refetch} />;
  return isListed ? (
    <Loading />
  ) : (
    <p className="text-muted-foreground">该事件已不在列表中，时间线不再更新。</p>
  );
}
