import { Badge } from '@/components/Badge';
import type { DocField, MqttSourceDoc } from '@/http/public-api/public-api-contract';
import {
  CodeBlock,
  DocTable,
  InlineCode,
  MethodBadge,
  Paragraph,
  Section,
  SubHeading,
} from '../views/DocParts';
import {
  isLocalBroker,
  LOCAL_BROKER_NOTE,
  MQTT_AUTH_COPY,
  MQTT_BROKER_ROWS,
  MQTT_FIELDS_INTRO,
  MQTT_FILTER_INTRO,
  MQTT_FILTER_NONE,
  MQTT_NEW_SOURCES,
  MQTT_TOPIC_TEMPLATE_COPY,
  topicOf,
} from './stream-docs';

export const NewBadge = () => (
  <Badge variant="secondary" className="bg-primary-soft text-primary-ink">
    NEW
  </Badge>
);

export const MqttConnectView = ({ brokerUrl }: { brokerUrl: string }) => (
  <>
    <h1 className="text-lg font-bold">连接与鉴权</h1>
    <Paragraph>通过 MQTT over WebSocket 实时订阅行情，消息为 gzip 压缩的 JSON。</Paragraph>
    <Section title="Broker 连接信息">
      <SubHeading>Broker 地址</SubHeading>
      <CodeBlock label="url">{brokerUrl}</CodeBlock>
      <Paragraph>
        {isLocalBroker(brokerUrl) ? LOCAL_BROKER_NOTE : 'WebSocket 连接地址，须使用 TLS 安全连接。'}
      </Paragraph>
      <SubHeading>连接参数</SubHeading>
      <DocTable
        rows={MQTT_BROKER_ROWS}
        columns={[
          ['字段', 'code', ({ field }) => field],
          ['值', 'code', ({ value }) => value],
          ['说明', 'text', ({ note }) => note],
        ]}
      />
    </Section>
    <Section title="连接方式">
      <Paragraph>
        这是 MQTT over WebSocket 服务：先建立 WebSocket 连接（地址见上，须使用 TLS 安全连接，子协议
        mqtt），连接建立后再按 MQTT 协议交互。
      </Paragraph>
      <Paragraph>
        连接时传入两个参数：api_key 填你的 API Key（作为 MQTT 连接的鉴权凭据传入）； clientId 填唯一标识（建议
        32 位 UUID，避免与其他连接重复）。
      </Paragraph>
      <Paragraph>连接成功后，按下方 Topic 模板订阅对应 topic，即可收到 gzip 压缩的行情消息。</Paragraph>
    </Section>
    <Section title="鉴权">
      <Paragraph>{MQTT_AUTH_COPY}</Paragraph>
    </Section>
    <Section title="Topic 模板">
      <CodeBlock label="topic">{'zent/stream/{source}/pro'}</CodeBlock>
      <Paragraph>{MQTT_TOPIC_TEMPLATE_COPY}</Paragraph>
    </Section>
    <Section title="消息结构">
      <Paragraph>
        消息体为 gzip 压缩的 JSON，统一包装为 <InlineCode>{'{t, s, d}'}</InlineCode> ：t = live（实时推送），s
        = 数据源名，d = 数据字段（见各数据源详情）。
      </Paragraph>
    </Section>
  </>
);

const FieldTable = ({ fields }: { fields: readonly DocField[] }) => (
  <DocTable
    rows={fields}
    columns={[
      ['字段', 'example', ({ name }) => name],
      ['类型', 'meta', ({ type }) => type],
      ['说明', 'text', ({ description }) => description],
      ['示例', 'example', ({ example }) => example],
    ]}
  />
);

export function MqttSourceView({ doc }: { doc: MqttSourceDoc }) {
  const topic = topicOf(doc);
  return (
    <>
      <header className="flex flex-col gap-2">
        <h1 className="text-lg font-bold">{doc.title}</h1>
        <div className="flex items-center gap-2">
          <MethodBadge method="WS" />
          {MQTT_NEW_SOURCES.has(doc.source) && <NewBadge />}
          <InlineCode>{topic}</InlineCode>
        </div>
        <Paragraph>{doc.description}</Paragraph>
      </header>
      <Section title="Topic">
        <CodeBlock label="topic">{topic}</CodeBlock>
        {doc.filterExample && (
          <>
            <SubHeading>示例</SubHeading>
            <CodeBlock label="topic">{doc.filterExample}</CodeBlock>
          </>
        )}
        <SubHeading>过滤参数</SubHeading>
        {doc.filterFields?.length ? (
          <>
            <Paragraph>{MQTT_FILTER_INTRO}</Paragraph>
            <FieldTable fields={doc.filterFields} />
            {doc.filter && <Paragraph>{doc.filter}</Paragraph>}
          </>
        ) : (
          <Paragraph>{MQTT_FILTER_NONE}</Paragraph>
        )}
      </Section>
      <Section title="数据字段（d 内）">
        <Paragraph>{MQTT_FIELDS_INTRO}</Paragraph>
        <FieldTable fields={doc.fields} />
      </Section>
      <Section title="消息示例">
        <CodeBlock label="json">{doc.example}</CodeBlock>
      </Section>
    </>
  );
}
