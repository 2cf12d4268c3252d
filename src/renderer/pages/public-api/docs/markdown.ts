import { REST_BASE_PATH } from '@/http/public-api/public-api-contract';
import { mcpConfiguration, mcpEndpoint } from './mcp/mcp-setup';
import { MCP_TOOL_GROUPS } from './mcp/mcp-tools';
import type { PublicDocs } from './model/public-docs';
import type { PublishedEndpoint } from './model/published-endpoints';
import { publicRestPath, rewriteDocsHost } from './model/rest-paths';
import {
  isLocalBroker,
  LOCAL_BROKER_NOTE,
  MQTT_AUTH_COPY,
  MQTT_BROKER_ROWS,
  MQTT_FIELDS_INTRO,
  MQTT_FILTER_INTRO,
  MQTT_FILTER_NONE,
  MQTT_TOPIC_TEMPLATE_COPY,
  topicOf,
} from './stream/stream-docs';
import { formatExampleValue, parameterLocationLabel, yesOrNo } from './views/display-forms';

/** Paragraphs, with an empty line between them; those that are left out leave none. */
const page = (...blocks: (string | false | undefined)[]): string => blocks.filter(Boolean).join('\n\n');

const fence = (text: string, language = ''): string => `\`\`\`${language}\n${text}\n\`\`\``;
const json = (value: unknown): string => fence(JSON.stringify(value, null, 2), 'json');

/** The service may leave out what says nothing. */
const cell = (value: string | number | undefined): string =>
  String(value ?? '')
    .replaceAll('|', '\\|')
    .replaceAll(/\r?\n/g, '<br>');
const row = (cells: readonly (string | number)[]): string => `| ${cells.map(cell).join(' | ')} |`;
const table = (head: readonly string[], rows: readonly (readonly (string | number)[])[]): string =>
  [row(head), row(head.map(() => '---')), ...rows.map(row)].join('\n');

const errorTable = ({ errors }: PublicDocs): string =>
  table(
    ['HTTP 状态', '错误码', '说明'],
    errors.map(({ status, code, description }) => [status, code, description]),
  );

const guidePage = ({ guide, origin }: PublicDocs): string =>
  page(
    '# Quorvane 接入指南',
    '## Base URL',
    origin + REST_BASE_PATH,
    '## 鉴权',
    fence(guide.auth_header),
    'API Key 在控制台生成，明文只展示一次。所有请求都必须携带，缺失或无效返回 401。',
    '## 统一响应结构',
    json(guide.response_shape),
    '空数据返回 HTTP 200 + 空对象 data，不返回 404。',
    '## 限流与配额',
    `账号默认每分钟 ${guide.default_rate_limit_per_minute} 次、每日 ${guide.default_daily_quota} 次；各接口另有独立限流，详见接口页。超限返回 429。`,
  );

const mcpPage = ({ origin }: PublicDocs): string =>
  page(
    '# MCP 接入',
    '在 WorkBuddy、Cursor、Claude、ChatGPT 等支持 MCP 的客户端里查询 Quorvane 行情、期权与波动率数据。推荐 MCP OAuth（Connect / mcp login）；也可使用 API Key。全部只读，与 REST 共用配额。',
    '完整安装协议（步骤 / 自检 / 报告）见站点 `/public-api/mcp`。',
    '## 怎么接入',
    [
      '1. 添加远程 MCP（URL 如下，不要把 Key 写进 URL）。',
      '2. 优先 Connect / mcp login；不可用时再在控制台生成 API Key 并放入 Authorization header。',
      '3. 新开对话后调用只读工具（如 get_catalog_products）自检；空 data 也算通过。',
    ].join('\n'),
    fence(mcpConfiguration(origin), 'json'),
    'API Key 兜底时在 headers 增加 `Authorization: Bearer <api_key>`。',
    `服务地址：\`${mcpEndpoint(origin)}\``,
    '## 能查什么',
    ...MCP_TOOL_GROUPS.flatMap(({ title, tools }) => [
      `### ${title}`,
      table(
        ['工具', '说明'],
        tools.map(({ name, description }) => [name, description]),
      ),
    ]),
    '## 使用注意',
    [
      '- 全部只读，不会下单或改数据。',
      '- 日期类参数多为 YYYY-MM-DD；K 线起止时间用 Unix 秒。',
      '- 调用计入与 REST 相同的套餐配额与限流。',
      '- 数据仅供研究与开发，不构成投资建议。',
    ].join('\n'),
  );

const brokerTable = (): string =>
  table(
    ['字段', '值', '说明'],
    MQTT_BROKER_ROWS.map(({ field, value, note }) => [field, value, note]),
  );

const connectPage = ({ brokerUrl }: PublicDocs): string =>
  page(
    '# MQTT 连接与鉴权',
    '## Broker 地址',
    `\`${brokerUrl}\``,
    isLocalBroker(brokerUrl) ? LOCAL_BROKER_NOTE : 'WebSocket 安全地址（必须 TLS）。',
    '## 连接参数',
    brokerTable(),
    '## 连接方式',
    '这是 MQTT over WebSocket 服务：先建立 WebSocket 连接（地址见上，须使用 TLS 安全连接，子协议 mqtt），连接建立后再按 MQTT 协议交互。',
    '连接时传入两个参数：api_key 填你的 API Key（作为 MQTT 连接的鉴权凭据传入）；clientId 填唯一标识（建议 32 位 UUID，避免与其他连接重复）。',
    '连接成功后，按下方 Topic 模板订阅对应 topic，即可收到 gzip 压缩的行情消息。',
    '## 鉴权',
    MQTT_AUTH_COPY,
    '## 消息结构',
    '收到的消息为 gzip 压缩的 JSON，解压后格式为 `{t, s, d}`：t = live（实时推送），s = 数据源名，d = 数据字段（见各数据源详情）。',
    '## Topic 模板',
    '`zent/stream/{source}/pro`',
    MQTT_TOPIC_TEMPLATE_COPY,
  );

function sourcePage({ sources, brokerUrl }: PublicDocs, name: string): string {
  const doc = sources.find(({ source }) => source === name);
  if (!doc) return '';
  const fieldTable = (fields: typeof doc.fields) =>
    table(
      ['字段', '类型', '说明', '示例'],
      fields.map((field) => [field.name, field.type, field.description, field.example]),
    );
  const examples = doc.filterExample?.split('\n').filter((line) => line.trim()) ?? [];
  return page(
    `# ${doc.title}`,
    doc.description,
    '## Broker 地址',
    `\`${brokerUrl}\`（${isLocalBroker(brokerUrl) ? '本机服务，无须 TLS' : 'WebSocket 安全地址，必须 TLS'}）`,
    '## 连接参数',
    brokerTable(),
    `鉴权：${MQTT_AUTH_COPY}`,
    '## 消息结构',
    '消息体为 gzip 压缩的 JSON，统一包装为 `{t, s, d}`：t = live（实时推送），s = 数据源名，d = 各数据源字段。',
    '## Topic',
    `\`${topicOf(doc)}\``,
    examples.length > 0 && '示例',
    examples.map((line) => `\`${line}\``).join('\n'),
    '## 过滤参数',
    ...(doc.filterFields?.length
      ? [MQTT_FILTER_INTRO, fieldTable(doc.filterFields), doc.filter]
      : [MQTT_FILTER_NONE]),
    '## 数据字段（d 内）',
    MQTT_FIELDS_INTRO,
    fieldTable(doc.fields),
    '## 消息示例',
    fence(doc.example, 'json'),
  );
}

function endpointPage(docs: PublicDocs, endpoint: PublishedEndpoint | undefined): string {
  if (!endpoint) return '';
  const { rateLimit, example, responseFields, responseExample } = endpoint;
  const hasLimit = rateLimit !== undefined && rateLimit !== null;
  return page(
    `# ${endpoint.title}`,
    `${endpoint.method} ${docs.origin}${publicRestPath(endpoint.path)}`,
    endpoint.description,
    hasLimit && '## 限流',
    hasLimit && `每分钟最多 ${rateLimit} 次，超限返回 429。`,
    '## 请求参数',
    table(
      ['参数', '位置', '类型', '必填', '说明'],
      endpoint.parameters.map((parameter) => [
        parameter.name,
        parameterLocationLabel(parameter.in),
        parameter.type,
        yesOrNo(parameter.required),
        parameter.description,
      ]),
    ),
    example && '## 请求示例',
    example && fence(rewriteDocsHost(example, docs.origin), 'bash'),
    responseFields.length > 0 && '## 返回字段',
    responseFields.length > 0 &&
      table(
        ['字段', '说明', '示例', '类型'],
        responseFields.map((field) => [
          field.name,
          field.description,
          formatExampleValue(field.example),
          field.type,
        ]),
      ),
    Object.keys(responseExample).length > 0 && '## 返回示例',
    Object.keys(responseExample).length > 0 && json(responseExample),
    docs.errors.length > 0 && '## 错误码',
    docs.errors.length > 0 && errorTable(docs),
  );
}

/** A page of the documentation as Markdown; an empty text for a key that names none. */
export function buildDocsPageMarkdown(key: string, docs: PublicDocs): string {
  if (key === 'guide') return guidePage(docs);
  if (key === 'mcp') return mcpPage(docs);
  if (key === 'mqtt-connect') return connectPage(docs);
  if (key === 'errors') return page('# 错误码与限流', errorTable(docs));
  if (key.startsWith('mqtt:')) return sourcePage(docs, key.slice('mqtt:'.length));
  return endpointPage(docs, docs.endpoints[Number(key.replace(/^rest:/, ''))]);
}
