/*
 * Builds a text field whose frame, not the input, shows focus, error and disabled state.
 * InputGroup watches for a descendant with the input-group-control mark, which InputGroupInput
 * sets. Addons and buttons lie beside it and don't affect the frame.
 */
import type { ComponentProps } from 'react';
import { Button, type ButtonProps } from './Button';
import { cn } from './cn';
import { Input } from './Input';
import { type VariantOf, variants } from './variants';

/** A text field with icons, labels or buttons inside its frame; the frame shows the focus. */
export function InputGroup({ className, ...props }: ComponentProps<'fieldset'>) {
  return (
    <fieldset
      data-slot="input-group"
      className={cn(
        'group/input-group flex h-9 w-full min-w-0 items-center rounded-md border border-input bg-accent transition-colors',
        'hover:border-muted-foreground/50 has-[[data-slot=input-group-control]:focus-visible]:outline-2',
        'outline-offset-[-1px] outline-ring has-[[data-slot=input-group-control]:disabled]:opacity-50',
        'has-[[data-slot=input-group-control][aria-invalid=true]]:border-destructive',
        className,
      )}
      {...props}
    />
  );
}

/**
 * Icons get the default size only if their class names no size of their own.
 */
export function InputGroupAddon({ className, ...props }: ComponentProps<'div'>) {
  return (
    <div
      data-slot="input-group-addon"
      className={cn(
        'flex shrink-0 items-center gap-1 px-1.5 text-xs text-muted-foreground select-none first:pl-3 last:pr-1.5',
        "[&_svg:not([class*='size-'])]:size-4",
        className,
      )}
      {...props}
    />
  );
}

/**
 * Drops the input's own border, background and outline, as the frame draws them. Full opacity when
 * disabled keeps it from fading twice, since the group already goes to half.
 */
export function InputGroupInput({ className, ...props }: ComponentProps<typeof Input>) {
  return (
    <Input
      className={cn(
        'h-full flex-1 rounded-none border-0 bg-transparent shadow-none outline-hidden focus-visible:outline-hidden disabled:opacity-100',
        'not-first:pl-1',
        className,
      )}
      {...props}
      // Last, as a form's own mark must not take its place: the group finds its control by this one.
      data-slot="input-group-control"
    />
  );
}

/**
 * The sm size adds nothing, so Button's own sm shows as it is; the others adjust it.
 */
export const inputGroupButtonVariants = variants(
  '',
  {
    size: {
      xs: "h-6 gap-1 rounded-sm px-1.5 [&_svg:not([class*='size-'])]:size-3.5",
      sm: '',
      'icon-xs': 'size-6 rounded-sm p-0',
      'icon-sm': 'size-8 p-0',
    },
  },
  { size: 'xs' },
);

type InputGroupButtonProps = Omit<ButtonProps, 'size'> & VariantOf<typeof inputGroupButtonVariants>;

/**
 * Button is always given sm, while the chosen size arrives as classes and as data-size. The type
 * defaults to button, so that a click doesn't submit the form around it.
 */
export function InputGroupButton({
  className,
  type = 'button',
  variant = 'ghost',
  size = 'xs',
  ...props
}: InputGroupButtonProps) {
  return (
    <Button
      data-size={size}
      type={type}
      variant={variant}
      size="sm"
      className={inputGroupButtonVariants({ size, className })}
      {...props}
    />
  );
}
