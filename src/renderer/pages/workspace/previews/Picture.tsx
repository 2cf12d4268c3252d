import type { ComponentProps } from 'react';

export type PictureProps = ComponentProps<'svg'>;

/** A drawing of 164 by 80 units unless it says otherwise. What the caller passes replaces the picture's own. */
export const Picture = (props: PictureProps) => (
  <svg width={164} height={80} viewBox="0 0 164 80" fill="none" fontFamily="var(--font-sans)" {...props} />
);
