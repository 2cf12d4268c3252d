import type { ComponentProps } from 'react';
import { cn } from './cn';
import { fieldSurface } from './surface';

export function Textarea({ className, ...props }: ComponentProps<'textarea'>) {
  return (
    <textarea
      data-slot="textarea"
      className={cn(
        fieldSurface,
        'field-sizing-content min-h-16 w-full rounded-md px-2.5 py-1.5 text-xs',
        className,
      )}
      {...props}
    />
  );
}
