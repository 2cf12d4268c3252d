import { cn } from '@/ui/cn';

/** A form's one error line; it keeps its place while there is nothing to say. */
export function FormError({ message, className }: { message: string | null; className?: string }) {
  return (
    <p aria-live="polite" className={cn('min-h-4.5 text-center text-destructive', className)}>
      {message}
    </p>
  );
}
