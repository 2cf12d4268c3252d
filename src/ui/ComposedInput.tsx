import { type ChangeEvent, type ComponentProps, useState } from 'react';

/** A text field that tells of a text only when an input method has finished it: nobody looks for half a syllable. */
export function ComposedInput({ value, onChange, ...props }: ComponentProps<'input'>) {
  const [unfinished, setUnfinished] = useState<string>();
  return (
    <input
      type="text"
      autoComplete="off"
      spellCheck={false}
      {...props}
      value={unfinished ?? value}
      onChange={(event) => {
        if ((event.nativeEvent as InputEvent).isComposing) setUnfinished(event.target.value);
        else onChange?.(event);
      }}
      onCompositionEnd={(event) => {
        setUnfinished(undefined);
        onChange?.(event as unknown as ChangeEvent<HTMLInputElement>);
      }}
    />
  );
}
