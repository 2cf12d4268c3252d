/** A refusal that the service answers with a status and an envelope. */
export class ServiceFailure extends Error {
  readonly status: number;
  readonly code: number | string;
  readonly result: Record<string, unknown> | undefined;
  readonly headers: Record<string, string>;

  constructor(
    status: number,
    message: string,
    options: {
      code?: number | string;
      result?: Record<string, unknown>;
      headers?: Record<string, string>;
    } = {},
  ) {
    super(message);
    this.status = status;
    this.code = options.code ?? status;
    this.result = options.result;
    this.headers = options.headers ?? {};
  }
}

/** A body or query that does not have the asked form; `detail` lists where. */
export class ValidationFailure extends Error {
  readonly detail: { loc: (string | number)[]; msg: string }[];

  constructor(detail: ValidationFailure['detail']) {
    super('参数校验失败');
    this.detail = detail;
  }
}
