import { ComposedInput } from '@/ui/ComposedInput';
import { type InputProps, inputVariants } from '@/ui/Input';
import { readPhone } from './read-phone';

interface PhoneInputProps extends Omit<InputProps, 'type' | 'size' | 'onChange'> {
  onChange(phone: string): void;
}

/** Takes a mobile number however it is written where it was copied from. */
export function PhoneInput({ className, onChange, ...props }: PhoneInputProps) {
  return (
    <ComposedInput
      data-slot="input"
      {...props}
      type="tel"
      className={inputVariants({ className })}
      onChange={({ target }) => {
        const phone = readPhone(target.value);
        if (phone !== undefined) onChange(phone);
      }}
    />
  );
}
