import { createPortal } from 'react-dom';
import { positionKey } from '@/ctp-trading/records/position';
import { ExercisePanel } from './ExercisePanel';
import type { ExercisePosition } from './exercise-form';

interface Props {
  /** The position whose options are declared; null while there is nothing to declare. */
  position: ExercisePosition | null;
  onClose: () => void;
}

/** Floats above the workspace, as tickets do. A long and a short position of one option have forms of their own. */
export function ExerciseDialog({ position, onClose }: Props) {
  const area = document.getElementById('workspace-drawing-area');
  if (!position || !area) return null;
  const { instrumentId, posDirection, hedgeFlag } = position;
  return createPortal(
    <ExercisePanel
      key={positionKey(instrumentId, posDirection, hedgeFlag)}
      position={position}
      onClose={onClose}
    />,
    area,
  );
}
