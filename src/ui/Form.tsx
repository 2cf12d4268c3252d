/*
 * Ties react-hook-form's fields to accessible markup. FormField puts the field's name in a context
 * and FormItem a generated id; useFormField joins the two with the field's state. The label,
 * control and message read that hook, so they agree on ids and on whether there is an error
 * without the caller passing either. They must therefore be drawn within both Form and FormField,
 * and each field needs its own FormItem for its ids to be unique.
 */
import { Slot } from 'radix-ui';
import { type ComponentProps, createContext, useContext, useId } from 'react';
import {
  Controller,
  type ControllerProps,
  type FieldPath,
  type FieldValues,
  FormProvider,
  useFormContext,
  useFormState,
} from 'react-hook-form';
import { cn } from './cn';
import { Label } from './Label';

/**
 * Null marks the lack of a FormField, which useFormField turns into an error.
 */
const FormFieldContext = createContext<{ name: string } | null>(null);
const FormItemContext = createContext<{ id: string }>({ id: '' });

export const Form = FormProvider;

export function FormField<
  TFieldValues extends FieldValues = FieldValues,
  TName extends FieldPath<TFieldValues> = FieldPath<TFieldValues>,
  TTransformedValues = TFieldValues,
>(props: ControllerProps<TFieldValues, TName, TTransformedValues>) {
  return (
    <FormFieldContext value={{ name: props.name }}>
      <Controller {...props} />
    </FormFieldContext>
  );
}

/** The ids that tie a control to its label and message, and the state of its field. */
export function useFormField() {
  const field = useContext(FormFieldContext);
  if (!field) throw new Error('useFormField should be used within <FormField>');
  const { id } = useContext(FormItemContext);
  const { getFieldState } = useFormContext();
  // Subscribes the calling part to this field's state. Passing the result to getFieldState below
  // makes it read what was subscribed to, so the part redraws when the error changes.
  const formState = useFormState({ name: field.name });

  return {
    id,
    name: field.name,
    formItemId: `${id}-form-item`,
    formDescriptionId: `${id}-form-item-description`,
    formMessageId: `${id}-form-item-message`,
    ...getFieldState(field.name, formState),
  };
}

export function FormItem({ className, ...props }: ComponentProps<'div'>) {
  const id = useId();
  return (
    <FormItemContext value={{ id }}>
      <div data-slot="form-item" className={cn('grid gap-1.5', className)} {...props} />
    </FormItemContext>
  );
}

export function FormLabel({ className, ...props }: ComponentProps<typeof Label>) {
  const { error, formItemId } = useFormField();
  return (
    <Label
      data-slot="form-label"
      data-error={!!error}
      className={cn('data-[error=true]:text-destructive', className)}
      htmlFor={formItemId}
      {...props}
    />
  );
}

/**
 * Draws no element of its own: Slot merges these attributes into the single child, which must pass
 * them on to the real control, or the label and message lose it.
 */
export function FormControl(props: ComponentProps<typeof Slot.Root>) {
  const { error, formItemId, formDescriptionId, formMessageId } = useFormField();
  return (
    <Slot.Root
      data-slot="form-control"
      id={formItemId}
      aria-describedby={error ? `${formDescriptionId} ${formMessageId}` : formDescriptionId}
      aria-invalid={!!error}
      {...props}
    />
  );
}

export function FormMessage({ className, children, ...props }: ComponentProps<'p'>) {
  const { error, formMessageId } = useFormField();
  // An error replaces the children, even when it has no message. The body is then empty, and
  // nothing is drawn rather than the usual hint.
  const body = error ? String(error.message ?? '') : children;
  if (!body) return null;
  return (
    <p
      data-slot="form-message"
      id={formMessageId}
      className={cn('text-2xs text-destructive', className)}
      {...props}
    >
      {body}
    </p>
  );
}
