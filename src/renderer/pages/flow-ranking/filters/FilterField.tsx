import { memo, useId } from 'react';
import type { FlowRangeValue } from '@/http/flow/flow-contract';
import { ComposedInput } from '@/ui/ComposedInput';
import { inputVariants } from '@/ui/Input';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { validateInput, validateRange, withinLimits } from './number-entry';
import type { OptionFieldConfig } from './option-fields';

interface Props {
  config: OptionFieldConfig;
  value: FlowRangeValue;
  onChange: (field: string, bound: 'min' | 'max', text: string) => void;
  /** The user has finished with a field. */
  onSettled: () => void;
}

/** A list has no empty value of its own. */
const ANY = 'any';

/** One line of the panel: a range, a choice or a text, as the field wants it. */
export const FilterField = memo(function FilterField({ config, value, onChange, onSettled }: Props) {
  const id = useId();
  const { field, label, description } = config;

  const entry = (bound: 'min' | 'max', name: string) => {
    const text = value[bound];
    const limits = config.type === 'range' ? config : undefined;
    return (
      <ComposedInput
        id={bound === 'min' ? id : undefined}
        aria-label={name}
        aria-invalid={!validateRange(text, config)}
        inputMode={limits && (limits.inputType === 'integer' ? 'numeric' : 'decimal')}
        maxLength={config.type === 'string' ? config.maxLength : undefined}
        placeholder={limits ? String(limits[bound]) : description}
        title={limits && `范围: ${limits.min} - ${limits.max}`}
        value={text}
        onChange={({ target }) => onChange(field, bound, validateInput(target.value, config))}
        onBlur={() => {
          const allowed = withinLimits(text, config);
          if (allowed !== text) onChange(field, bound, allowed);
          onSettled();
        }}
        onKeyDown={({ key }) => key === 'Enter' && onSettled()}
        className={inputVariants({ size: 'xs', className: 'w-0 flex-1' })}
      />
    );
  };

  const control = () => {
    if (config.type === 'select') {
      return (
        <Select
          value={value.min || ANY}
          onValueChange={(choice) => {
            onChange(field, 'min', choice === ANY ? '' : choice);
            onSettled();
          }}
        >
          <SelectTrigger id={id} size="xs" className="flex-1">
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value={ANY}>不限</SelectItem>
            {config.options.map((option) => (
              <SelectItem key={option.value} value={option.value}>
                {option.label}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      );
    }
    if (config.type === 'string') return entry('min', label);
    return (
      <>
        {entry('min', `${label}最小值`)}
        <span className="text-muted-foreground">–</span>
        {entry('max', `${label}最大值`)}
      </>
    );
  };

  return (
    <div className="flex items-center gap-1.5">
      <label htmlFor={id} title={description} className="w-19 shrink-0 text-muted-foreground">
        {label}
        {config.type === 'range' && config.unit}
      </label>
      {control()}
    </div>
  );
});
