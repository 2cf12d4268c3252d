import { DEFAULT_API_LIMITS, type OpenApiConsoleDocs } from '@/http/public-api/public-api-contract';

/** What the guide says wherever the service gives no text of its own. */
export const guideFallback = (origin: string) =>
  ({
    auth_header: 'Authorization: Bearer <api_key>',
    auth_description:
      '把完整 API Key 放在 Authorization header 中。这里的 Bearer 值是 API Key，不是 JWT。不要把 API Key 放在 URL query 中。API Key 在控制台生成，明文只展示一次；缺失或无效返回 401。',
    request_headers: [
      {
        name: 'Authorization',
        required: true,
        example: 'Bearer <api_key>',
        description: '开放 API Key。缺失或无效时返回 401。',
      },
      {
        name: 'X-Request-Id',
        required: false,
        example: 'req_client_001',
        description: '调用方自定义请求 ID；不传时服务端自动生成。',
      },
    ],
    response_shape: {
      request_id: 'req_xxx',
      data: {},
      meta: { plan: 'trial', remaining: 119 },
      error: null,
    },
    response_description: {
      request_id: '请求 ID，响应 header 也会返回 X-Request-Id。',
      data: '业务数据。无匹配数据时通常为 {}，不会因为空数据返回 404。',
      'meta.plan': '当前 API Key 套餐。',
      'meta.remaining': '当前分钟剩余调用次数。',
      error: '成功为 null；失败时包含 code/message，限流错误还会包含 retry_after。',
    },
    quick_start: [
      { step: 1, title: '获取 API Key', description: '在控制台生成或刷新 API Key，并保存完整明文值。' },
      {
        step: 2,
        title: '验证认证',
        description: '调用 /volatility/surface-map 确认 Key 可用。',
        curl: `curl "${origin}/public-api/v1/volatility/surface-map?products=IF" -H "Authorization: Bearer <api_key>"`,
      },
      {
        step: 3,
        title: '查看可用期限',
        description: '调用 /volatility/surfaces/{productUnd}，用 data.expiries[].exp 作为期限列表。',
      },
      {
        step: 4,
        title: '读取单期限详情',
        description: '调用 /volatility/surfaces/{productUnd}/expiries/{exp}，用 data.points 画 smile。',
      },
    ],
    data_notes: [
      {
        name: '空数据',
        format: 'HTTP 200',
        description: '无匹配数据时返回 200 + data: {}，不返回 404。',
        example: '{}',
      },
      {
        name: '数值字段',
        format: 'number | boolean | null',
        description: '出口优先 number/boolean；缺口为 null。',
        example: 'null',
      },
    ],
    empty_data_policy: {
      status: 200,
      data: {},
      description: '产品、期限或日期没有底层数据时，默认返回 HTTP 200 和空对象 data，不返回 404。',
    },
    default_rate_limit_per_minute: DEFAULT_API_LIMITS.rate_limit_per_minute,
    default_daily_quota: DEFAULT_API_LIMITS.daily_quota,
  }) satisfies OpenApiConsoleDocs;
