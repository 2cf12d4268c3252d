import './why-choose.css';
import {
  ActivityIcon,
  BracesIcon,
  ChartLineIcon,
  DatabaseIcon,
  LayoutGridIcon,
  type LucideIcon,
  RadioTowerIcon,
  WaypointsIcon,
} from 'lucide-react';
import { useRef, useState } from 'react';
import { TarvikLink } from '@/components/decorative/TarvikLink';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { useStillDecoration } from '@/components/decorative/use-still-decoration';
import { cn } from '@/ui/cn';
import { MQTT_SOURCE_DOCS } from '../../docs/stream/stream-docs';
import { REST_API_FAMILIES } from '../families';
import { InDevelopment, PagePicture } from '../LandingParts';
import { docsHref } from '../landing-links';
import { useCountUp, useInViewOnce } from './use-count-up';

interface Card {
  readonly title: string;
  readonly body: string;
  readonly icon: LucideIcon;
}

const POINTS: readonly (Card & { image: string; imageAlt: string })[] = [
  {
    title: 'GEX 伽马暴露',
    body: '窗口净 GEX、阻力与敏感价位、分档热力矩阵，刻画伽马沿价格轴的分布。',
    icon: ActivityIcon,
    image: '/shared-static/public-api/capability-gex.png',
    imageAlt: 'GEX 数据面板',
  },
  {
    title: '期货与期权数据覆盖',
    body: '覆盖期权链、波动率曲面、ATM / Skew / IV Rank、资金流异动、持仓与仓单。波动率由与终端相同的拟合模型生成。',
    icon: LayoutGridIcon,
    image: '/shared-static/public-api/capability-volatility.png',
    imageAlt: '波动率曲面',
  },
  {
    title: 'HTTP、WebSocket 与 MCP',
    body: 'HTTP 查询历史与截面，WebSocket 推送实时行情与事件，MCP 供智能体调用只读数据。三种接入共用同一 API Key。',
    icon: WaypointsIcon,
    image: '/shared-static/public-api/capability-quotes.png',
    imageAlt: '行情与接入示意',
  },
];

const PIPELINE: readonly Card[] = [
  {
    title: '行情接入',
    body: '接入国内期货与期权盘口、成交与持仓，进入同一数据管道。',
    icon: RadioTowerIcon,
  },
  {
    title: '波动率拟合',
    body: '与 Quorvane 终端同一套曲面模型，生成 ATM、Skew 与期限结构。',
    icon: ChartLineIcon,
  },
  { title: '结构指标', body: '计算资金流异动、持仓分布与 GEX 伽马暴露。', icon: ActivityIcon },
  { title: '字段规范化', body: '统一命名与响应结构，REST、WebSocket、MCP 共用口径。', icon: BracesIcon },
  { title: '多协议输出', body: 'HTTP 查询、WebSocket 推送、MCP 工具，同一 API Key。', icon: DatabaseIcon },
];

const FACTS = [
  ['数据来源', '交易所行情接入；波动率与 GEX 由 Quorvane 生产。'],
  ['计算口径', '与终端同一拟合与指标口径，避免两套数。'],
  ['字段规范', '统一响应结构，三种接入共用鉴权。'],
] as const;

const LIFTING = 'transition-transform motion-safe:hover:-translate-y-1';

function Figure({ label, target, isPlaying }: { label: string; target: number; isPlaying: boolean }) {
  const value = useCountUp(target, isPlaying, usePrefersReducedMotion());
  return (
    <div className="flex flex-col-reverse">
      <dt className="text-xs text-code-string">{label}</dt>
      <dd className="text-4xl font-bold text-on-fill tabular-nums">{value}</dd>
    </div>
  );
}

/** One kind of data at a time, with the endpoints that most begin with. */
function FamilyExplorer() {
  const [activeKey, setActiveKey] = useState('volatility');
  const family = REST_API_FAMILIES.find(({ key }) => key === activeKey) ?? REST_API_FAMILIES[0]!;
  return (
    <>
      <div className="flex flex-wrap gap-2">
        {REST_API_FAMILIES.map(({ key, title }) => (
          <button
            key={key}
            type="button"
            aria-pressed={key === activeKey}
            className={cn(
              'rounded-full border px-3 py-1.5 text-xs',
              key === activeKey ? 'border-transparent bg-hero-ground text-on-fill' : 'hover:bg-accent',
            )}
            onClick={() => setActiveKey(key)}
          >
            {title}
          </button>
        ))}
      </div>
      <div className="group grid overflow-hidden rounded-xl border border-code-line bg-code-ground text-code-string @4xl:grid-cols-[1.15fr_0.85fr]">
        <div className="relative h-80 overflow-hidden">
          <PagePicture
            key={family.image}
            src={family.image}
            alt={family.imageAlt}
            className="why-fade-in size-full transition-transform motion-safe:group-hover:scale-103"
          />
          <div
            key={family.key}
            className="why-fade-in absolute inset-x-0 bottom-0 bg-linear-to-t from-code-ground via-code-ground/85 to-transparent p-4 pt-16"
          >
            <p className="text-base font-bold text-on-fill">{family.title}</p>
            <p className="text-xs">{family.description}</p>
          </div>
        </div>
        <div className="flex flex-col p-5">
          <p className="text-2xs text-code-plain">精选接口</p>
          <ul key={family.key} className="why-fade-in divide-y divide-code-line">
            {family.endpoints.map(({ title, description, path }) => {
              const text = (
                <span className="min-w-0">
                  <span className="block text-sm font-semibold">{title}</span>
                  <span className="block text-xs text-code-plain">{description}</span>
                </span>
              );
              return (
                <li key={title} className="py-3">
                  {path ? (
                    <TarvikLink
                      href={docsHref(`rest:${path}`)}
                      className="block transition-transform motion-safe:hover:translate-x-1"
                    >
                      {text}
                    </TarvikLink>
                  ) : (
                    <span className="flex items-center justify-between gap-3">
                      {text}
                      <InDevelopment />
                    </span>
                  )}
                </li>
              );
            })}
          </ul>
          {family.docsPath && (
            <TarvikLink
              href={docsHref(`rest:${family.docsPath}`)}
              className="mt-auto pt-3 text-sm text-code-option hover:underline"
            >
              探索更多数据 →
            </TarvikLink>
          )}
        </div>
      </div>
    </>
  );
}

const IconTile = ({ icon: Icon }: Pick<Card, 'icon'>) => (
  <span className="grid size-9 place-items-center rounded-md bg-primary-soft text-primary-ink">
    <Icon aria-hidden="true" className="size-4.5" />
  </span>
);

export function WhyChooseSection({ total }: { total: number }) {
  const element = useRef<HTMLDivElement>(null);
  const isSeen = useInViewOnce(element);
  const isStill = useStillDecoration();
  return (
    <div ref={element} className="flex flex-col gap-6">
      <dl
        className={cn(
          'relative isolate grid grid-cols-2 gap-6 overflow-hidden rounded-xl bg-hero-ground p-6 @2xl:grid-cols-3',
          isSeen && 'why-fade-up',
        )}
      >
        <div aria-hidden="true" className="why-glow -z-1" data-moving={(isSeen && !isStill) || undefined} />
        <Figure label="标准化 REST 接口" target={total} isPlaying={isSeen} />
        <Figure label="实时数据通道" target={MQTT_SOURCE_DOCS.length} isPlaying={isSeen} />
        <Figure label="接入方式" target={3} isPlaying={isSeen} />
      </dl>
      <div className="mt-4">
        <h3 className="text-lg font-bold">数据覆盖</h3>
        <p className="text-xs text-muted-foreground">
          覆盖国内期货与期权投研常用数据。选择品类查看画面与高频接口。
        </p>
      </div>
      <FamilyExplorer />
      <div className="grid gap-4 @3xl:grid-cols-3">
        {POINTS.map(({ title, body, icon, image, imageAlt }) => (
          <div key={title} className={cn('overflow-hidden rounded-xl border bg-card', LIFTING)}>
            <div className="overflow-hidden">
              <PagePicture
                src={image}
                alt={imageAlt}
                className="h-36 w-full transition-transform motion-safe:hover:scale-104"
              />
            </div>
            <div className="flex flex-col gap-2 p-4">
              <IconTile icon={icon} />
              <h4 className="text-sm font-bold">{title}</h4>
              <p className="text-xs leading-5 text-muted-foreground">{body}</p>
            </div>
          </div>
        ))}
      </div>
      <div className="mt-4">
        <h3 className="text-lg font-bold">数据生产</h3>
        <p className="text-xs text-muted-foreground">
          从行情接入到接口输出，波动率与结构指标由 Quorvane 生产，与终端同一口径。
        </p>
      </div>
      <ol className="grid gap-3 @xl:grid-cols-2 @4xl:grid-cols-5">
        {PIPELINE.map(({ title, body, icon }, index) => (
          <li key={title} className={cn('flex flex-col gap-2 rounded-xl border bg-card p-4', LIFTING)}>
            <span className="flex items-center justify-between">
              <IconTile icon={icon} />
              <span className="font-mono text-xs text-muted-foreground">
                {String(index + 1).padStart(2, '0')}
              </span>
            </span>
            <h4 className="text-sm font-bold">{title}</h4>
            <p className="text-xs leading-5 text-muted-foreground">{body}</p>
          </li>
        ))}
      </ol>
      <dl className="grid divide-y rounded-xl border bg-card @2xl:grid-cols-3 @2xl:divide-x @2xl:divide-y-0">
        {FACTS.map(([title, body]) => (
          <div key={title} className="p-4">
            <dt className="text-sm font-bold">{title}</dt>
            <dd className="mt-1 text-xs text-muted-foreground">{body}</dd>
          </div>
        ))}
      </dl>
    </div>
  );
}
