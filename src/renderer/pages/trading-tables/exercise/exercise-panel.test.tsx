// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { PlaceExecOrderInput } from '@/ctp-trading/requests/exec-order';
import { ExercisePanel } from './ExercisePanel';
import type { ExerciseForm, ExercisePosition } from './exercise-form';

const market = vi.hoisted(() => ({ moneyness: undefined as 'in' | 'out' | undefined }));
const sent = vi.hoisted((): PlaceExecOrderInput[] => []);
vi.mock('./use-moneyness', () => ({ useMoneyness: () => market.moneyness }));
vi.mock('./show-exec-notice', () => ({ showExecNotice: () => {} }));
vi.mock('../../../shared/trading/provider/hooks', () => ({
  useCtpTradingActions: () => ({
    placeExecOrder: async (input: PlaceExecOrderInput) => {
      sent.push(input);
      return { status: 'sent' };
    },
  }),
  useCtpTradingSessionView: () => ({ gateTitle: '' }),
  useCtpTradingState: (select: (state: object) => unknown) =>
    select({ execOrders: [], conditionalOrders: [], orders: [], isLoggedIn: false }),
}));
vi.mock('../../../ground/desk/tabs/use-exclusive-trading-dialog', () => ({
  useExclusiveTradingDialog: () => {},
}));
vi.mock('../../../shared/order-tickets/ticket/workspace-order-ticket', () => ({
  useOrderPanelOffset: () => ({ offset: { x: 0, y: 0 }, onOffsetChange: () => {} }),
}));
vi.mock('./ExerciseFields', () => ({
  ExerciseFields: ({ form, onChange }: { form: ExerciseForm; onChange: (form: ExerciseForm) => void }) => (
    <button type="button" onClick={() => onChange({ ...form, actionType: 'ABANDON' })}>
      弃权
    </button>
  ),
}));
afterEach(() => {
  cleanup();
  sent.length = 0;
});

const POSITION: ExercisePosition = {
  instrumentId: 'm2605-C-3200',
  exchangeId: 'DCE',
  hedgeFlag: 'SPECULATION',
  posDirection: 'LONG',
  position: 5,
  todayPosition: 5,
  ydPosition: 0,
};

it.each([
  ['EXEC', 'in', undefined],
  ['EXEC', 'out', '仍要行权'],
  ['ABANDON', 'out', undefined],
  ['ABANDON', 'in', '仍要弃权'],
  ['ABANDON', undefined, undefined],
] as const)(
  'asks once more before money is given away: %s of an option %s of the money',
  async (action, moneyness, question) => {
    market.moneyness = moneyness;
    render(<ExercisePanel position={POSITION} onClose={() => {}} />);
    if (action === 'ABANDON') fireEvent.click(screen.getByText('弃权'));
    fireEvent.click(screen.getByText('确定'), { detail: 1 });
    if (question) {
      fireEvent.click(screen.getByText(question), { detail: 2 });
      expect(sent).toEqual([]);
      fireEvent.click(screen.getByText(question));
    }
    await waitFor(() => expect(sent).toMatchObject([{ actionType: action, volume: 5 }]));
  },
);
