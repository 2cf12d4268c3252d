/*
 * Lays out three cards, a wide one for REST beside two narrower ones stacked from OTHER_WAYS. The
 * REST card pairs the typed terminal with tiles built from the groups and total handed in by the
 * caller, so its figures follow the docs menu, while the other two cards are fixed text. Links get
 * their address from docsHref and report a click through reportCta.
 */
import { CheckIcon } from 'lucide-react';
import { TarvikLink } from '@/components/decorative/TarvikLink';
import { InDevelopment } from '../LandingParts';
import { docsHref, reportCta } from '../landing-links';
import type { useRestDocsMenu } from '../rest-menu';
import { RestDemoTerminal } from './RestDemoTerminal';

/**
 * Shared by the REST card and the OTHER_WAYS cards. It sets no display, so each user adds its own
 * grid or flex.
 */
const CARD = 'rounded-xl border border-code-line bg-code-ground p-5 text-code-string';
const PROTOCOL = 'text-2xl font-bold text-on-fill';
/**
 * The auto margin pushes the link to the foot of its flex column, so links stay at the bottom when
 * the texts above differ in length.
 */
const CTA = 'mt-auto pt-3 text-sm text-code-option hover:underline';

/**
 * Here protocol doubles as the React key and must stay unique. The token goes to docsHref and via
 * to reportCta, so the two are not interchangeable.
 */
const OTHER_WAYS = [
  {
    protocol: 'WebSocket',
    description: '实时行情推送，适合看板、告警与策略触发。',
    features: ['低延迟推送', 'MQTT over WebSocket', '浏览器可直连', '七类实时数据通道'],
    cta: '查看实时文档',
    token: 'mqtt',
    via: 'access_mqtt',
  },
  {
    protocol: 'MCP',
    description: '在 Claude、Cursor 等 AI 客户端中直接调用只读金融数据。',
    features: ['适配主流 AI 助手', '只读金融数据工具', '支持自然语言查询', '与 REST 共用 API Key'],
    cta: '查看 MCP 接入',
    token: 'mcp',
    via: 'access_mcp',
  },
];

/** The three ways to the data. */
export function AccessAsymmetricLayout({ groups, total }: ReturnType<typeof useRestDocsMenu>) {
  return (
    <div className="grid gap-4 @3xl:grid-cols-[1.7fr_1fr]">
      <div className={`${CARD} grid gap-5 @3xl:grid-cols-[1.35fr_1fr]`}>
        <RestDemoTerminal />
        <div className="flex min-w-0 flex-col gap-3">
          <p className={PROTOCOL}>REST API</p>
          <h3 className="text-sm">
            {total} 接口，覆盖 {groups.length} 大类
          </h3>
          <div className="grid grid-cols-2 gap-2">
            {groups.map(({ key, title, count }) => (
              <TarvikLink
                key={key}
                href={docsHref(`rest:group:${key}`)}
                className="flex min-w-0 items-center justify-between gap-2 rounded-md border border-code-line px-2 py-1.5 text-xs hover:border-code-option"
                onClick={() => reportCta('access_rest')}
              >
                <span className="truncate" title={title}>
                  {title}
                </span>
                <span className="font-mono font-bold text-code-number">{count}</span>
              </TarvikLink>
            ))}
            <div className="col-span-2 flex items-center justify-between rounded-md border border-dashed border-code-line px-2 py-1.5 text-xs">
              GEX数据
              <InDevelopment />
            </div>
          </div>
          <TarvikLink href={docsHref('rest')} className={CTA} onClick={() => reportCta('access_rest')}>
            查看接口文档 →
          </TarvikLink>
        </div>
      </div>
      <div className="grid gap-4 @3xl:grid-rows-2">
        {OTHER_WAYS.map(({ protocol, description, features, cta, token, via }) => (
          <div key={protocol} className={`${CARD} flex flex-col gap-2`}>
            <p className={PROTOCOL}>{protocol}</p>
            <p className="text-xs text-code-plain">{description}</p>
            <ul className="flex flex-col gap-1 text-xs">
              {features.map((feature) => (
                <li key={feature} className="flex items-center gap-2">
                  <CheckIcon aria-hidden="true" className="size-3.5 text-code-number" />
                  {feature}
                </li>
              ))}
            </ul>
            <TarvikLink href={docsHref(token)} className={CTA} onClick={() => reportCta(via)}>
              {cta} →
            </TarvikLink>
          </div>
        ))}
      </div>
    </div>
  );
}
