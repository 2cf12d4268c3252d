import { describe, expect, it } from 'vitest';
import type { SystemInfo } from '@/bridge';
import { base64ToFile, describeReport } from './log-report';

const system = { platform: 'linux', appVersion: '1.2.3' } as SystemInfo;
const now = new Date('2025-03-01T08:15:30.123Z');

describe('the description of a log report', () => {
  it.each([
    [{ source: 'login', account: ' ', note: '' }, ['source', 'system', 'uploadedAt']],
    [{ account: ' 13800138000 ', note: '下单无响应' }, ['source', 'account', 'note', 'system', 'uploadedAt']],
  ])('leaves out what says nothing: %o', (input, members) => {
    expect(Object.keys(JSON.parse(describeReport(input, system, now)))).toEqual(members);
  });

  it('trims what was typed and dates itself', () => {
    expect(JSON.parse(describeReport({ note: ' 卡顿 ' }, system, now))).toEqual({
      source: 'feedback',
      note: '卡顿',
      system,
      uploadedAt: '2025-03-01T08:15:30.123Z',
    });
  });
});

it('restores the bytes of the archive', async () => {
  const file = base64ToFile('UEsDBP8A', 'quorvane-logs.zip');
  expect([...new Uint8Array(await file.arrayBuffer())]).toEqual([0x50, 0x4b, 3, 4, 0xff, 0]);
  expect(file.type).toBe('application/zip');
});
