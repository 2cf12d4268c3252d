import { Input, type InputProps } from '@/ui/Input';

/** A wheel that rolls over it goes on scrolling the page: only a field with the focus would turn its number. */
export const NumberField = (props: Omit<InputProps, 'type' | 'onWheel'>) => (
  <Input {...props} type="number" onWheel={({ currentTarget }) => currentTarget.blur()} />
);
