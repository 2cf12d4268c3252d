import { NumberInput, ORDER_QUANTITY_QUICK_VALUES } from '@/components/number-input/NumberInput';
import { Checkbox } from '@/ui/Checkbox';
import { ReadonlyValue, TicketField, TicketSelect } from '../../../shared/order-tickets/panel/TicketField';
import {
  chooseExerciseAction,
  chooseExerciseOffset,
  EXECUTION_TYPE_OPTIONS,
  type ExerciseForm,
  type ExercisePosition,
  findExerciseOffset,
  getExerciseOffsetOptions,
  supportsAutoClose,
} from './exercise-form';

interface Props {
  position: ExercisePosition;
  form: ExerciseForm;
  disabled: boolean;
  onChange: (form: ExerciseForm) => void;
}

export function ExerciseFields({ position, form, disabled, onChange }: Props) {
  const options = getExerciseOffsetOptions(position);
  const available = findExerciseOffset(position, form.offset)?.volume ?? 0;
  const isAbandoning = form.actionType === 'ABANDON';
  const canAutoClose = supportsAutoClose(position);
  return (
    <>
      <TicketField label="合约">
        <ReadonlyValue>{position.instrumentId}</ReadonlyValue>
      </TicketField>
      <TicketField label={isAbandoning ? '可弃权数量' : '可行权数量'}>
        <ReadonlyValue>{available}</ReadonlyValue>
      </TicketField>
      <TicketField label="数量">
        <div title={available < 1 ? '当前没有可申报数量' : undefined}>
          <NumberInput
            aria-label="数量"
            className="h-7"
            value={available < 1 ? 0 : form.volume}
            min={Math.min(1, available)}
            max={available}
            step={1}
            fractionDigits={0}
            quickValues={ORDER_QUANTITY_QUICK_VALUES}
            disabled={disabled || available < 1}
            onChange={(volume) => onChange({ ...form, volume })}
          />
        </div>
      </TicketField>
      <TicketField label="开平">
        <TicketSelect
          label="开平"
          value={form.offset}
          options={options}
          disabled={disabled || options.length < 2}
          onChange={(offset) => onChange(chooseExerciseOffset(form, position, offset))}
        />
      </TicketField>
      <TicketField label="执行类型">
        <TicketSelect
          label="执行类型"
          value={form.actionType}
          options={EXECUTION_TYPE_OPTIONS}
          disabled={disabled}
          onChange={(actionType) => onChange(chooseExerciseAction(form, actionType))}
        />
      </TicketField>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the box is its control */}
      <label
        className="flex min-h-7 items-center gap-2 has-disabled:text-muted-foreground"
        title={canAutoClose ? undefined : '该交易所不支持行权后自动平仓'}
      >
        <Checkbox
          checked={form.isSelfHedged}
          disabled={disabled || isAbandoning || !canAutoClose}
          onCheckedChange={(isChecked) => onChange({ ...form, isSelfHedged: isChecked === true })}
        />
        行权生成的头寸自对冲
      </label>
    </>
  );
}
