import { textWidth } from '@/charts/surface/text-width';
import type { Font } from '../styles/style-types';

export const createFont = (size: number, weight: string | number, family: string): string =>
  `${weight} ${size}px ${family}`;

export const fontOf = ({ size, weight, family }: Font): string => createFont(size, weight, family);

export const calcTextWidth = (text: string, size: number, weight: string | number, family: string): number =>
  textWidth(text, createFont(size, weight, family));
