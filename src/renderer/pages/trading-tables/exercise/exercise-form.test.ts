import { describe, expect, it } from 'vitest';
import type { ExecOrder } from '@/ctp-trading/records/exec-order';
import { samplePosition } from '@/ctp-trading/testing/sample-records';
import {
  chooseExerciseAction,
  chooseExerciseOffset,
  createExerciseForm,
  getExerciseOffsetOptions,
  toExecOrderInput,
  withoutDeclaredLots,
} from './exercise-form';

const held = (exchangeId: string, ydPosition: number, todayPosition: number) =>
  samplePosition({ exchangeId, ydPosition, todayPosition, position: ydPosition + todayPosition });

describe('declaring an option', () => {
  it.each([
    ['SHFE', 0, 3, ['平今'], 'CLOSETODAY', 3],
    ['shfe', 2, 3, ['平昨', '平今'], 'CLOSETODAY', 3],
    ['INE', 2, 0, ['平昨'], 'CLOSEYESTERDAY', 2],
    ['DCE', 2, 3, ['平仓'], 'CLOSE', 5],
  ])('at %s with %d earlier lots and %d of today', (exchangeId, earlier, today, labels, offset, volume) => {
    const position = held(exchangeId, earlier, today);
    expect(getExerciseOffsetOptions(position).map(({ label }) => label)).toEqual(labels);
    expect(createExerciseForm(position)).toMatchObject({ offset, volume, actionType: 'EXEC' });
  });

  it('sends the number that was typed, not all lots', () => {
    const position = held('DCE', 2, 3);
    const form = { ...createExerciseForm(position), volume: 2 };
    expect(toExecOrderInput(form, position)?.volume).toBe(2);
  });

  it('takes the lots of the chosen offset, and no more', () => {
    const position = held('SHFE', 2, 3);
    const form = chooseExerciseOffset(createExerciseForm(position), position, 'CLOSEYESTERDAY');
    expect(toExecOrderInput(form, position)).toMatchObject({ offset: 'CLOSEYESTERDAY', volume: 2 });
    for (const volume of [0, 1.5, 3]) expect(toExecOrderInput({ ...form, volume }, position)).toBeUndefined();
    expect(toExecOrderInput(form, held('SHFE', 0, 3))).toBeUndefined();
    const nothing = held('DCE', 0, 0);
    expect(toExecOrderInput(createExerciseForm(nothing), nothing)).toBeUndefined();
  });

  it('leaves out the lots that are declared already', () => {
    const position = held('SHFE', 2, 3);
    const declared = (offset: string, volume: number, execResult = 'NO_EXEC', submitStatus = 'ACCEPTED') =>
      ({
        ...position,
        posiDirection: position.posDirection,
        offset,
        volume,
        execResult,
        submitStatus,
      }) as unknown as ExecOrder;
    const orders = [
      declared('CLOSETODAY', 1),
      declared('CLOSEYESTERDAY', 2),
      declared('CLOSETODAY', 2, 'CANCELED'),
      // Refused, and so free to be declared again.
      declared('CLOSETODAY', 2, 'NO_EXEC', 'INSERT_REJECTED'),
    ];
    expect(withoutDeclaredLots(position, orders)).toEqual({
      ...position,
      ...{ position: position.position - 3, todayPosition: 2, ydPosition: 0 },
    });
  });

  it('closes what the exercise opens only where that is possible', () => {
    const sent = (exchangeId: string, actionType: 'EXEC' | 'ABANDON') => {
      const position = { ...held(exchangeId, 1, 0), posDirection: 'SHORT' } as const;
      const form = { ...createExerciseForm(position), isSelfHedged: true };
      return toExecOrderInput(chooseExerciseAction(form, actionType), position);
    };
    expect(sent('GFEX', 'EXEC')).toMatchObject({ closeFlag: 'AUTO_CLOSE', posiDirection: 'SHORT' });
    expect(sent('GFEX', 'ABANDON')).toMatchObject({ closeFlag: 'NOT_TO_CLOSE' });
    expect(sent('DCE', 'EXEC')).toMatchObject({ closeFlag: 'NOT_TO_CLOSE', reservePositionFlag: 'RESERVE' });
  });
});
