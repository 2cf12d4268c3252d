/*
 * Lays out the guide page of the API documentation, from the base URL and first steps to
 * authentication, response shape, data conventions and limits. Headings and some sentences are
 * fixed, while steps, headers, notes and quotas come from the guide object. The origin is joined
 * to the REST base path for the base URL and passed along with each curl example to have its host
 * rewritten, so both follow the same origin.
 */
import { REST_BASE_PATH } from '@/http/public-api/public-api-contract';
import type { PublicDocs } from '../model/public-docs';
import { rewriteDocsHost } from '../model/rest-paths';
import { CodeBlock, DocTable, InlineCode, Paragraph, Section } from './DocParts';
import { yesOrNo } from './display-forms';

/**
 * The title of a quick-start step is its React key, so titles must not repeat. The number shown is
 * the position plus one, which means that reordering the steps renumbers them. A step without a
 * curl command shows its text alone.
 */
export function GuideView({ docs: { guide, origin } }: { docs: PublicDocs }) {
  // Only the frame labelled "json" is coloured; "url", "bash" and "header" have no highlighter in
  // CodeBlock. In the tables, 必填, 示例, 字段 and 说明 find their layout by title, while Header, 主题 and
  // 格式 are not listed there and fall back to the shared width.
  return (
    <>
      <h1 className="text-lg font-bold">接入指南</h1>
      <Paragraph>
        官方 Public API 提供 REST 与 MQTT over WebSocket 双通道：REST 拉取快照与历史，MQTT
        实时订阅行情。左侧可浏览全部 REST 接口与 MQTT 数据源。
      </Paragraph>
      <Section title="Base URL">
        <CodeBlock label="url">{origin + REST_BASE_PATH}</CodeBlock>
        <Paragraph>
          所有 REST 路径均挂在该前缀下，例如 <InlineCode>{REST_BASE_PATH}/volatility/surface-map</InlineCode>
          。
        </Paragraph>
      </Section>
      <Section title="快速开始">
        <ol className="flex flex-col gap-3">
          {guide.quick_start.map(({ title, description, curl }, index) => (
            <li key={title} className="flex gap-3">
              <span className="grid size-5 shrink-0 place-items-center rounded-full bg-primary-soft text-2xs font-bold text-primary-ink">
                {index + 1}
              </span>
              <div className="flex min-w-0 flex-1 flex-col gap-2">
                <p className="text-[0.8125rem] leading-5 wrap-anywhere">
                  <strong>{title}</strong>
                  <span className="ml-2">{description}</span>
                </p>
                {curl && <CodeBlock label="bash">{rewriteDocsHost(curl, origin)}</CodeBlock>}
              </div>
            </li>
          ))}
        </ol>
      </Section>
      <Section title="鉴权">
        <CodeBlock label="header">{guide.auth_header}</CodeBlock>
        <Paragraph>{guide.auth_description}</Paragraph>
        <DocTable
          rows={guide.request_headers}
          columns={[
            ['Header', 'code', ({ name }) => name],
            ['必填', 'meta', ({ required }) => yesOrNo(required)],
            ['示例', 'code', ({ example }) => example],
            ['说明', 'text', ({ description }) => description],
          ]}
        />
      </Section>
      <Section title="统一响应结构">
        <CodeBlock label="json">{JSON.stringify(guide.response_shape, null, 2)}</CodeBlock>
        <DocTable
          rows={Object.entries(guide.response_description)}
          columns={[
            ['字段', 'code', ([field]) => field],
            ['说明', 'text', ([, description]) => description],
          ]}
        />
      </Section>
      <Section title="数据约定">
        <DocTable
          rows={guide.data_notes}
          columns={[
            ['主题', 'code', ({ name }) => name],
            ['格式', 'meta', ({ format }) => format],
            ['说明', 'text', ({ description }) => description],
          ]}
        />
        <Paragraph>{guide.empty_data_policy.description}</Paragraph>
      </Section>
      <Section title="限流与配额">
        <Paragraph>
          账号默认每分钟 {guide.default_rate_limit_per_minute} 次、每日 {guide.default_daily_quota}{' '}
          次；各接口另有独立限流，详见接口页。超限返回 429。
        </Paragraph>
      </Section>
    </>
  );
}
