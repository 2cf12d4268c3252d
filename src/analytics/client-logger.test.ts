// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { ElectronApi, RendererLogEntry } from '@/bridge';
import { addTarvikBreadcrumb, readTarvikBreadcrumbs } from './breadcrumbs';
import { configureClientLogger, createLogger } from './client-logger';
import { serializeLogDetail } from './log-sanitizer';

describe('log values', () => {
  const many = (length: number) => Array.from({ length }, (_, i) => i);
  const shared = { a: 1 };
  const loop: Record<string, unknown> = { name: 'loop' };
  loop.self = loop;

  it.each<[string, unknown, unknown]>([
    ['long text', 'x'.repeat(501), `${'x'.repeat(500)}...[truncated:501]`],
    ['short text', 'x'.repeat(500), 'x'.repeat(500)],
    ['long list', many(9), { type: 'array', length: 9, items: many(8), truncated: true }],
    ['shared object', { one: shared, two: shared }, { one: { a: 1 }, two: '[Circular]' }],
    ['cycle', loop, { name: 'loop', self: '[Circular]' }],
    [
      'sensitive fields',
      { userPassword: 1, 'Set-Cookie': 1, id_card: 1, nested: { accessToken: { a: 1 } }, userId: 1 },
      {
        userPassword: '[REDACTED]',
        'Set-Cookie': '[REDACTED]',
        id_card: '[REDACTED]',
        nested: { accessToken: '[REDACTED]' },
        userId: 1,
      },
    ],
  ])('%s', (_, value, expected) => expect(serializeLogDetail(value)).toEqual(expected));

  it('keep twelve fields and say how many went', () => {
    const wide = Object.fromEntries(many(14).map((i) => [`f${i}`, i]));
    expect(serializeLogDetail(wide)).toMatchObject({ f11: 11, __truncatedKeys: 2 });
    expect(serializeLogDetail(wide)).not.toHaveProperty('f12');
  });

  it('summarise what an error carries and survive one that causes itself', () => {
    const error = Object.assign(new Error('bad'), { result: many(100), token: 't', code: 3 });
    error.cause = error;
    expect(serializeLogDetail(error)).toMatchObject({
      message: 'bad',
      result: { type: 'array', length: 100, sample: [0, 1, 2] },
      token: '[REDACTED]',
      code: 3,
      cause: '[Circular]',
    });
  });
});

describe('a logger', () => {
  const written: RendererLogEntry[] = [];
  const writeTo = (writeLog: ElectronApi['writeLog']) =>
    configureClientLogger({
      addBreadcrumb: addTarvikBreadcrumb,
      getElectronApi: () => ({ writeLog }) as unknown as ElectronApi,
    });
  beforeEach(() => {
    written.length = 0;
    writeTo(async (entry) => void written.push(entry));
  });

  it('writes to the main log and leaves a breadcrumb', () => {
    const logger = createLogger('http', { a: 1, b: 1 }).child('retry', { b: 2 });
    logger.error('gave up', { action: 'api.retry', context: { phone: '138' }, error: null });
    expect(written[0]).toMatchObject({
      level: 'error',
      scope: 'http.retry',
      message: 'gave up',
      detail: { runtime: 'desktop-renderer', context: { a: 1, b: 2, phone: '[REDACTED]' }, error: null },
    });
    expect(readTarvikBreadcrumbs().at(-1)).toMatchObject({
      name: 'http.retry:api.retry',
      status: 'failed',
      source_process: 'renderer',
    });
  });

  it('never fails its caller when the log cannot be written', async () => {
    const printed = vi.spyOn(console, 'error').mockImplementation(() => {});
    writeTo(() => {
      throw new Error('bridge gone');
    });
    createLogger('http').info('hello');
    await vi.waitFor(() => expect(printed).toHaveBeenCalledOnce());
    printed.mockRestore();
  });
});
