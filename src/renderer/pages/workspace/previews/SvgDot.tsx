/*
 * Fills a small picture with evenly spaced dots by tiling one SVG pattern.
 */
import { useId } from 'react';
import { Picture, type PictureProps } from './Picture';

/** A field of dots: an empty desk. */
export function SvgDot(props: PictureProps) {
  // Pattern ids count for the whole page, so each instance needs its own for url(#…) to find the
  // right one.
  const id = useId();
  return (
    <Picture width={120} height={67.5} viewBox="0 0 120 67.5" {...props}>
      <defs>
        <pattern id={id} width={12} height={12} patternUnits="userSpaceOnUse">
          <circle cx={6} cy={6} r={0.8} fill="currentColor" />
        </pattern>
      </defs>
      <rect width={120} height={67.5} fill={`url(#${id})`} />
    </Picture>
  );
}
