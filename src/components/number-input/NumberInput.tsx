import { ChevronDownIcon, ChevronUpIcon } from 'lucide-react';
import {
  type ChangeEvent,
  type ComponentProps,
  type KeyboardEvent,
  memo,
  type Ref,
  useEffect,
  useRef,
  useState,
} from 'react';
import { cn } from '@/ui/cn';
import { isComposing } from '@/ui/composition';
import { Popover, PopoverAnchor } from '@/ui/Popover';
import { fieldSurface } from '@/ui/surface';
import {
  acceptNumberText,
  clampNumber,
  formatNumberInputValue,
  type NumberRules,
  quickNumber,
  readNumberText,
  restingNumberText,
  stepNumber,
} from './number-text';
import { QuickValues } from './QuickValues';
import { RollingDigits } from './RollingDigits';

export const ORDER_QUANTITY_QUICK_VALUES: readonly number[] = [1, 2, 3, 4, 5, 10, 15, 20, 50];

type PassedOn = Pick<
  ComponentProps<'input'>,
  | 'id'
  | 'name'
  | 'title'
  | 'aria-label'
  | 'aria-labelledby'
  | 'aria-describedby'
  | 'aria-invalid'
  | 'aria-required'
>;

export type NumberInputProps = PassedOn & {
  value?: number;
  /** Hears every number as it is typed, neither clamped nor rounded. */
  onChange?: (value: number) => void;
  onBlur?: () => void;
  min?: number;
  max?: number;
  step?: number;
  fractionDigits?: number;
  disabled?: boolean;
  placeholder?: string;
  quickValues?: readonly number[];
  className?: string;
  ref?: Ref<HTMLInputElement>;
};

/** Puts a text into the field without the caret jumping to its end. */
function replaceText(input: HTMLInputElement, text: string, start: number, end: number): void {
  input.value = text;
  input.setSelectionRange(Math.max(start, 0), Math.max(end, 0));
}

function NumberInputField({
  value,
  onChange,
  onBlur,
  min = Number.NEGATIVE_INFINITY,
  max = Number.POSITIVE_INFINITY,
  step = 1,
  fractionDigits,
  disabled = false,
  placeholder = '0',
  quickValues,
  className,
  ref,
  ...passedOn
}: NumberInputProps) {
  const rules: NumberRules = { min, max, step, fractionDigits };
  const box = useRef<HTMLDivElement>(null);
  const opening = useRef(0);
  /** What stood in the field before an input method began to compose. */
  const composedOver = useRef<string>(undefined);

  const [text, setText] = useState(() => formatNumberInputValue(value ?? Number.NaN, fractionDigits));
  const [focused, setFocused] = useState(false);
  const [animate, setAnimate] = useState(false);
  const [pickerOpen, setPickerOpen] = useState(false);

  // A field that is switched off loses the focus without a word.
  if (focused && disabled) setFocused(false);

  // At rest the field shows the caller's number, whatever was typed before.
  const callersText = value === undefined ? '' : formatNumberInputValue(value, fractionDigits);
  if (!focused && text !== callersText && !Number.isNaN(value)) {
    setText(callersText);
    setAnimate(true);
  }

  useEffect(() => () => cancelAnimationFrame(opening.current), []);

  const number = readNumberText(text);
  const offered = disabled ? [] : (quickValues ?? []).filter((quick) => quick >= min && quick <= max);
  const picking = pickerOpen && offered.length > 0;

  function show(result: number): void {
    setAnimate(true);
    setText(formatNumberInputValue(result, fractionDigits));
  }

  function edit(input: HTMLInputElement, previous: string, typed: string | null): void {
    const caret = input.selectionStart ?? input.value.length;
    const accepted = acceptNumberText(input.value);
    setAnimate(false);
    if (accepted === undefined) {
      const behind = input.value.length - caret;
      replaceText(input, previous, caret - (typed?.length ?? 0), previous.length - behind);
      setText(previous);
      return;
    }
    if (accepted !== input.value) replaceText(input, accepted, caret, caret);
    setText(accepted);
    const next = readNumberText(accepted);
    if (next !== undefined) onChange?.(next);
  }

  function handleChange(event: ChangeEvent<HTMLInputElement>): void {
    if (composedOver.current === undefined) {
      edit(event.currentTarget, text, (event.nativeEvent as InputEvent).data ?? null);
    } else {
      setText(event.currentTarget.value);
    }
  }

  function takeStep(direction: 1 | -1): void {
    if (disabled) return;
    const result = stepNumber(number ?? 0, direction, rules);
    show(result);
    onChange?.(result);
    onBlur?.();
  }

  function handleKeyDown(event: KeyboardEvent<HTMLInputElement>): void {
    // With another key held, the arrows are a shortcut of the window.
    if (isComposing(event) || event.altKey || event.ctrlKey || event.metaKey) return;
    if (event.key === 'ArrowUp' || event.key === 'ArrowDown') {
      event.preventDefault();
      takeStep(event.key === 'ArrowUp' ? 1 : -1);
    } else if (event.key === 'Escape' && picking) {
      event.preventDefault();
      event.stopPropagation();
      setPickerOpen(false);
    }
  }

  function leave(): void {
    cancelAnimationFrame(opening.current);
    setFocused(false);
    setPickerOpen(false);
    if (number === undefined) {
      setText(callersText);
      setAnimate(true);
    } else {
      const clamped = clampNumber(number, rules);
      show(clamped);
      if (clamped !== number) onChange?.(clamped);
    }
    onBlur?.();
  }

  const atRest = !focused && number !== undefined;
  const stepButton = (direction: 1 | -1, isAtBound: boolean) => (
    <button
      type="button"
      tabIndex={-1}
      aria-label={direction > 0 ? 'Increase' : 'Decrease'}
      disabled={disabled || isAtBound}
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => takeStep(direction)}
      className="flex flex-1 items-center justify-center text-muted-foreground hover:bg-secondary hover:text-foreground disabled:opacity-35 disabled:hover:bg-transparent"
    >
      {direction > 0 ? <ChevronUpIcon className="size-3" /> : <ChevronDownIcon className="size-3" />}
    </button>
  );

  return (
    <Popover open={picking} onOpenChange={setPickerOpen}>
      <PopoverAnchor asChild>
        <div
          ref={box}
          data-slot="number-input"
          className={cn(
            fieldSurface,
            'relative flex h-8 w-full min-w-0 rounded-md text-xs outline-offset-[-1px] outline-ring has-focus-visible:outline-2',
            'has-aria-invalid:border-destructive has-aria-invalid:outline-destructive',
            disabled && 'cursor-not-allowed opacity-50',
            className,
          )}
        >
          <input
            {...passedOn}
            ref={ref}
            type="text"
            inputMode="decimal"
            autoComplete="off"
            spellCheck={false}
            value={text}
            placeholder={placeholder}
            disabled={disabled}
            onChange={handleChange}
            onCompositionStart={() => {
              composedOver.current = text;
            }}
            onCompositionEnd={(event) => {
              const previous = composedOver.current ?? text;
              composedOver.current = undefined;
              edit(event.currentTarget, previous, event.data);
            }}
            onKeyDown={handleKeyDown}
            onClick={() => {
              cancelAnimationFrame(opening.current);
              opening.current = requestAnimationFrame(() => setPickerOpen(true));
            }}
            onFocus={() => setFocused(true)}
            onBlur={leave}
            className={cn(
              'h-full w-full min-w-0 bg-transparent pr-6 pl-2 text-right outline-hidden disabled:cursor-not-allowed',
              atRest && 'text-transparent',
            )}
          />
          {atRest && (
            <span
              aria-hidden="true"
              className="@container pointer-events-none absolute inset-y-0 right-6 left-1 flex items-center justify-end"
            >
              <RollingDigits text={restingNumberText(number, fractionDigits)} animated={animate} />
            </span>
          )}
          <span className="absolute inset-y-0 right-0 flex w-5 flex-col overflow-hidden rounded-r-md">
            {stepButton(1, number !== undefined && number >= max)}
            {stepButton(-1, number !== undefined && number <= min)}
          </span>
        </div>
      </PopoverAnchor>
      <QuickValues
        values={offered}
        isField={(target) => box.current?.contains(target) ?? false}
        onPick={(quick) => {
          const result = quickNumber(quick, rules);
          show(result);
          onChange?.(result);
          setPickerOpen(false);
        }}
      />
    </Popover>
  );
}

/** A field for one number, owned by the caller. Redrawn only when one of its inputs changes. */
export const NumberInput = memo(NumberInputField);
NumberInput.displayName = 'NumberInput';
