/*
 * Renders the reference page of one REST endpoint, and the page that lists all error codes. The
 * endpoint's fields are turned into sections one after another, and most sections are left out
 * when there is nothing to put in them. Tables read their cells through small functions, with the
 * display helpers wording places, flags and examples. Both pages draw their errors with the same
 * table and differ only in its first two titles.
 */
import { Badge } from '@/components/Badge';
import type { ApiErrorRow } from '@/http/public-api/public-api-contract';
import type { PublishedEndpoint } from '../model/published-endpoints';
import { publicRestPath, rewriteDocsHost } from '../model/rest-paths';
import { CodeBlock, DocTable, InlineCode, MethodBadge, Paragraph, Section } from './DocParts';
import { formatExampleValue, parameterLocationLabel, yesOrNo } from './display-forms';
import { EndpointUrlCopyButton } from './EndpointUrlCopyButton';

interface Props {
  endpoint: PublishedEndpoint;
  /**
   * Set directly before the path with nothing in between.
   */
  origin: string;
  /**
   * With an empty list, the endpoint page leaves out its error section.
   */
  errors: readonly ApiErrorRow[];
}

/**
 * Callers check first that there is a value: JSON.stringify turns undefined into undefined, which
 * would leave an empty frame.
 */
const JsonSection = ({ title, value }: { title: string; value: unknown }) => (
  <Section title={title}>
    <CodeBlock label="json">{JSON.stringify(value, null, 2)}</CodeBlock>
  </Section>
);

/**
 * The parameter section is always there and says so in a sentence when there are no parameters.
 * `responseFields` has to be a list and `responseExample` an object, even if empty, because their
 * size is read without a check for null.
 */
export function RestEndpointView({ endpoint, origin, errors }: Props) {
  // Also the copy button's React key. Moving to another endpoint mounts a new button, so the tick
  // for the former address doesn't stay beside the new one.
  const url = origin + publicRestPath(endpoint.path);
  // Compared with undefined and null rather than tested for truth, so a limit of 0 still gets its
  // section.
  const { rateLimit } = endpoint;
  return (
    <>
      <header className="flex flex-col gap-2">
        <h1 className="text-lg font-bold">{endpoint.title}</h1>
        <div className="flex items-center gap-2">
          <MethodBadge method={endpoint.method} />
          <code className="min-w-0 rounded-sm bg-muted px-2 py-1 font-mono text-xs wrap-anywhere">{url}</code>
          <EndpointUrlCopyButton key={url} url={url} />
          {endpoint.deprecated && <Badge variant="destructive">已弃用</Badge>}
        </div>
        {endpoint.description && <Paragraph>{endpoint.description}</Paragraph>}
      </header>
      {rateLimit !== undefined && rateLimit !== null && (
        <Section title="限流">
          <Paragraph>每分钟最多 {rateLimit} 次，超限返回 429。</Paragraph>
        </Section>
      )}
      <Section title="请求参数">
        {endpoint.parameters.length ? (
          <DocTable
            rows={endpoint.parameters}
            columns={[
              ['参数', 'code', ({ name }) => name],
              ['位置', 'meta', (parameter) => parameterLocationLabel(parameter.in)],
              ['类型', 'meta', ({ type }) => type],
              ['必填', 'meta', ({ required }) => yesOrNo(required)],
              ['示例', 'example', ({ example }) => formatExampleValue(example)],
              ['说明', 'text', ({ description }) => description],
            ]}
          />
        ) : (
          <Paragraph>此接口无需额外请求参数。</Paragraph>
        )}
      </Section>
      {endpoint.example && (
        <Section title="请求示例">
          <CodeBlock label="curl">{rewriteDocsHost(endpoint.example, origin)}</CodeBlock>
        </Section>
      )}
      {endpoint.responseFields.length > 0 && (
        <Section title="返回字段">
          <DocTable
            rows={endpoint.responseFields}
            columns={[
              ['字段', 'example', ({ name }) => name],
              ['类型', 'meta', ({ type }) => type],
              ['说明', 'text', ({ description }) => description],
              ['示例', 'example', ({ example }) => formatExampleValue(example)],
            ]}
          />
        </Section>
      )}
      {Object.keys(endpoint.responseExample).length > 0 && (
        <JsonSection title="返回示例" value={endpoint.responseExample} />
      )}
      {Boolean(endpoint.pagination) && <JsonSection title="分页" value={endpoint.pagination} />}
      {Boolean(endpoint.realtime) && <JsonSection title="实时订阅关联" value={endpoint.realtime} />}
      {errors.length > 0 && (
        <Section title="错误码">
          <ErrorTable head={['状态', '代码']} errors={errors} />
        </Section>
      )}
    </>
  );
}

/**
 * Stands below the view that uses it, which works because the name is looked up on rendering, when
 * the module has been fully evaluated.
 */
const ErrorTable = ({
  head,
  errors,
}: {
  /**
   * Both titles become React keys in DocTable, so they must differ from each other and from 说明,
   * the fixed third one.
   */
  head: readonly [status: string, code: string];
  errors: readonly ApiErrorRow[];
}) => (
  <DocTable
    rows={errors}
    columns={[
      [head[0], 'meta', ({ status }) => status],
      [head[1], 'code', ({ code }) => code],
      ['说明', 'text', ({ description }) => description],
    ]}
  />
);

/** The page of all error codes. */
export const ErrorsView = ({ errors }: { errors: readonly ApiErrorRow[] }) => (
  <>
    <h1 className="text-lg font-bold">错误码</h1>
    <Paragraph>
      REST 与 MQTT 共用统一错误语义。限流错误会附带 <InlineCode>retry_after</InlineCode>。
    </Paragraph>
    <ErrorTable head={['HTTP 状态', '错误码']} errors={errors} />
  </>
);
