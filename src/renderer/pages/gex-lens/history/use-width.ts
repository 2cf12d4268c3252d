import { useState } from 'react';
import { useElementSize } from '@/components/use-element-size';

/** How wide a drawing may be. Hidden, it keeps the width that it had. */
export function useWidth() {
  const [ref, size] = useElementSize<HTMLDivElement>();
  const [width, setWidth] = useState(640);
  if (size && size.width > 0 && size.width !== width) setWidth(size.width);
  return [ref, width] as const;
}
