import { expect, it } from 'vitest';
import { shanghaiTime } from '@/shared-core/clock';
import { buildInstrumentQueryLabels, pickInstrumentQueryProfile } from './instrument-query-eta';
import { easeProgress, enterStage, getLoginProgressStage } from './login-progress';

it.each([
  [40, 'initializing', 60],
  [80, 'idle', 30],
  [80, 'settlement-finalizing', 99],
] as const)('stands at %d, enters %s and stands at %d', (progress, stage, expected) => {
  expect(enterStage(progress, getLoginProgressStage(stage))).toBe(expected);
});

it('moves up to the end of its stage and no further', () => {
  const stage = getLoginProgressStage('initializing');
  let progress = 60;
  for (let tick = 0; tick < 200; tick += 1) progress = easeProgress(progress, stage);
  expect(progress).toBe(92);
});

it.each([
  ['正在查询合约', '0 / 16000+'],
  ['正在查询合约（15227）', '15227 / 16000+'],
  ['正在查询合约（20000）', '20000 / 20000+'],
])('%s shows %s', (message, progressLabel) => {
  expect(buildInstrumentQueryLabels(message)).toEqual({ statusLabel: '正在查询合约', progressLabel });
});

it('expects a slower answer around the openings', () => {
  const labelAt = (hour: number, minute: number) =>
    pickInstrumentQueryProfile(shanghaiTime(2027, 1, 5, hour, minute)).label;
  expect([labelAt(9, 44), labelAt(9, 45)]).toEqual(['开盘时段较慢，预计约 5 分钟', '预计约 3 分钟']);
});
