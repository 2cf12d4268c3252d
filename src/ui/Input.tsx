/*
 * Draws the app's text input in three sizes, with the browser's autocompletion and spell check off
 * unless the caller's props turn them on.
 */
import type { ComponentProps } from 'react';
import { fieldSurface } from './surface';
import { type VariantOf, variants } from './variants';

export const inputVariants = variants(
  `${fieldSurface} w-full min-w-0 rounded-md text-xs read-only:cursor-default`,
  { size: { default: 'h-9 px-3 text-sm', sm: 'h-8 px-2.5', xs: 'h-7 px-2' } },
  { size: 'default' },
);

/**
 * The native size, a number of characters, gives way to the variant's named sizes.
 */
export type InputProps = Omit<ComponentProps<'input'>, 'size'> & VariantOf<typeof inputVariants>;

export function Input({ className, size, type = 'text', ...props }: InputProps) {
  return (
    <input
      data-slot="input"
      type={type}
      autoComplete="off"
      spellCheck={false}
      className={inputVariants({ size, className })}
      {...props}
    />
  );
}
