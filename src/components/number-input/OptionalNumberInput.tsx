import { NumberInput, type NumberInputProps } from '@/components/number-input/NumberInput';

interface Props extends Omit<NumberInputProps, 'value' | 'onChange'> {
  value: number | undefined;
  /** Gets nothing when the field is emptied: what was deleted must not be sent. */
  onChange: (value: number | undefined) => void;
}

/** A number that the user may also leave out. */
export const OptionalNumberInput = ({ onChange, ...props }: Props) => (
  <div
    onChange={({ target }) => {
      if (target instanceof HTMLInputElement && target.value === '') onChange(undefined);
    }}
  >
    <NumberInput {...props} onChange={onChange} />
  </div>
);
