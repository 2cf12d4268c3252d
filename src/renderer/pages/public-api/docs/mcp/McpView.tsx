import { WEB_ORIGIN } from '../../../../ground/window/web-origin';
import { CodeBlock, DocTable, InlineCode, Paragraph, Section, SubHeading } from '../views/DocParts';
import { buildMcpInstallPrompt, mcpConfiguration, mcpEndpoint } from './mcp-setup';
import { MCP_TOOL_GROUPS } from './mcp-tools';

const Steps = ({ children }: { children: readonly string[] }) => (
  <ol className="ml-5 list-decimal text-[0.8125rem] leading-6">
    {children.map((step) => (
      <li key={step}>{step}</li>
    ))}
  </ol>
);

export const McpView = ({ origin }: { origin: string }) => (
  <>
    <h1 className="text-lg font-bold">MCP 接入</h1>
    <Paragraph>
      在 WorkBuddy、Cursor、Claude、ChatGPT 等支持 MCP 的客户端里查询 Quorvane 行情、期权与波动率数据。推荐
      MCP OAuth（Connect / mcp login）；也可继续使用 API Key。全部只读，与 REST 共用配额。
    </Paragraph>
    <Section title="推荐：一句话安装（WorkBuddy）">
      <Paragraph>
        复制口令到 WorkBuddy，按提示完成浏览器授权即可。说明页：<InlineCode>/public-api/mcp</InlineCode>
      </Paragraph>
      <CodeBlock label="text">{buildMcpInstallPrompt(WEB_ORIGIN)}</CodeBlock>
    </Section>
    <Section title="MCP OAuth 配置">
      <Steps>
        {[
          '在客户端添加远程 MCP，URL 填下方地址（不要带 API Key）。',
          '点击 Connect / 执行 mcp login，浏览器登录 Quorvane 并同意授权。',
          '新开对话后调用只读工具（如 get_catalog_products）做自检；空 data 也算通过。',
          '完整步骤、失败分支与安装报告模板见 /public-api/mcp。',
        ]}
      </Steps>
      <CodeBlock label="json">{mcpConfiguration(origin)}</CodeBlock>
    </Section>
    <Section title="兼容：API Key">
      <Steps>
        {[
          '在控制台生成 API Key，并妥善保存明文。',
          '把下面配置写进客户端的 MCP 设置（把 <api_key> 换成你的 Key）。',
          '重启或重载客户端后，即可在对话里调用下方工具。',
        ]}
      </Steps>
      <CodeBlock label="json">{mcpConfiguration(origin, '<api_key>')}</CodeBlock>
      <Paragraph>
        服务地址：<InlineCode>{mcpEndpoint(origin)}</InlineCode>。Key 只放在 Authorization header，不要写进
        URL 或提交到仓库。
      </Paragraph>
    </Section>
    <Section title="能查什么">
      <Paragraph>客户端会自动拉取工具列表；下面按用途分组，方便你知道可以问什么。</Paragraph>
      {MCP_TOOL_GROUPS.map(({ title, tools }) => (
        <div key={title} className="flex flex-col gap-2">
          <SubHeading>{title}</SubHeading>
          <DocTable
            rows={tools}
            columns={[
              ['工具', 'example', ({ name }) => name],
              ['说明', 'text', ({ description }) => description],
            ]}
          />
        </div>
      ))}
    </Section>
    <Section title="使用注意">
      <ul className="ml-5 list-disc text-[0.8125rem] leading-6">
        <li>全部只读，不会下单或改数据。</li>
        <li>日期类参数多为 YYYY-MM-DD；K 线起止时间用 Unix 秒。</li>
        <li>调用计入与 REST 相同的套餐配额与限流。</li>
        <li>数据仅供研究与开发，不构成投资建议。</li>
      </ul>
    </Section>
  </>
);
