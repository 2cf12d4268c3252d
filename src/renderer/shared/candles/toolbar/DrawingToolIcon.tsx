import type { ReactNode, SVGProps } from 'react';
import type { DrawingTool } from './drawing-tools';

/** The frame of all tool icons. */
const Base = (props: SVGProps<SVGSVGElement>) => (
  <svg
    aria-hidden="true"
    width="20"
    height="20"
    viewBox="0 0 20 20"
    fill="none"
    stroke="currentColor"
    strokeWidth="1.5"
    strokeLinecap="round"
    strokeLinejoin="round"
    {...props}
  />
);

const SHAPES: Record<DrawingTool, ReactNode> = {
  trendLine: (
    <>
      <path d="M5.2 13.8 14.8 6.2" />
      <circle cx="4" cy="15" r="1.6" />
      <circle cx="16" cy="5" r="1.6" />
    </>
  ),
  priceLine: (
    <>
      <circle cx="4" cy="10" r="1.6" />
      <path d="M5.6 10H18" />
    </>
  ),
  fibonacciLine: <path d="M3 3.5h14M3 8h14M3 11.5h14M3 16.5h14" />,
  brush: <path d="M3 14c2.5-7 4.5-9 6-7.5S6.5 13 8 14.5s4-5 9-9" />,
};

export const DrawingToolIcon = ({ name, ...frame }: SVGProps<SVGSVGElement> & { name: DrawingTool }) => (
  <Base {...frame}>{SHAPES[name]}</Base>
);
