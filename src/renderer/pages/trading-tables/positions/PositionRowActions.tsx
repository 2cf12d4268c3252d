import { EllipsisIcon } from 'lucide-react';
import { createContext, use, useCallback } from 'react';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { Button } from '@/ui/Button';
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/ui/DropdownMenu';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { ClosePositionSplitButton } from './ClosePositionSplitButton';
import type { CloseVolumeSpec } from './model/close-volume';
import type { PositionRow } from './model/position-row';
import { findRowRefusals } from './row-refusals';

export interface PositionRowCommands {
  readonly spec: CloseVolumeSpec;
  readonly onSpecChange: (spec: CloseVolumeSpec) => void;
  readonly onClose: (row: PositionRow, spec: CloseVolumeSpec) => void;
  readonly onLock: (row: PositionRow) => void;
  readonly onReverse: (row: PositionRow) => void;
  readonly onExercise: (row: PositionRow) => void;
}

/** By this the rows reach their widget, without being drawn anew when it is. */
export const PositionCommandsContext = createContext<PositionRowCommands | null>(null);

/** What can be done with one position. In a narrow widget all but closing stands in a menu. */
export function PositionRowActions({ row }: { row: PositionRow }) {
  const { instrumentId } = row;
  const commands = use(PositionCommandsContext);
  const select = useCallback(
    ({ instruments }: TradingState) => indexInstruments(instruments).get(instrumentId),
    [instrumentId],
  );
  const refusals = findRowRefusals(row, useCtpTradingState(select));
  if (!commands) return null;
  const others = [
    { label: '锁仓', refusal: refusals.close, run: commands.onLock },
    { label: '反手', refusal: refusals.reverse, run: commands.onReverse },
    ...(refusals.exercise === null
      ? []
      : [{ label: '行权', refusal: refusals.exercise, run: commands.onExercise }]),
  ];
  return (
    <>
      <ClosePositionSplitButton
        ariaLabel={`平仓 ${instrumentId}`}
        disabled={refusals.close !== undefined}
        title={refusals.close}
        spec={commands.spec}
        onSpecChange={commands.onSpecChange}
        onClose={(spec) => commands.onClose(row, spec)}
      />
      {others.map(({ label, refusal, run }) => (
        <span key={label} title={refusal} className="hidden @min-[560px]:inline-flex">
          <Button
            size="mini"
            variant="secondary"
            disabled={refusal !== undefined}
            onClick={(event) => {
              event.currentTarget.blur();
              run(row);
            }}
          >
            {label}
          </Button>
        </span>
      ))}
      <DropdownMenu modal={false}>
        <DropdownMenuTrigger asChild>
          <Button
            size="icon-mini"
            variant="secondary"
            aria-label={`${instrumentId} 更多持仓操作`}
            className="@min-[560px]:hidden"
          >
            <EllipsisIcon />
          </Button>
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end">
          {others.map(({ label, refusal, run }) => (
            <div key={label} title={refusal}>
              <DropdownMenuItem disabled={refusal !== undefined} onSelect={() => run(row)}>
                {label}
              </DropdownMenuItem>
            </div>
          ))}
        </DropdownMenuContent>
      </DropdownMenu>
    </>
  );
}
