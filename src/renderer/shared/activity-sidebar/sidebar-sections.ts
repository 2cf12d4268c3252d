import type { ComponentType, ReactNode } from 'react';
import { clamp } from '@/shared-core/format/numbers';

interface Ordered {
  readonly id: string;
  /** 100 when absent. */
  readonly order?: number;
}

type Icon = ComponentType<{ size?: number; className?: string }>;

/** A part of a panel that can be folded away. */
export interface SidebarChild extends Ordered {
  readonly title: ReactNode;
  readonly icon?: Icon;
  readonly content: ReactNode;
  readonly actions?: ReactNode;
  /** Both true when absent. */
  readonly collapsible?: boolean;
  readonly defaultExpanded?: boolean;
}

/** One panel. Only with an icon it has a button in the bar. */
export interface SidebarSection extends Ordered {
  readonly title: ReactNode;
  readonly icon?: Icon;
  readonly tooltip?: string;
  /** Shown when there are no children. */
  readonly content?: ReactNode;
  readonly actions?: ReactNode;
  readonly children?: readonly SidebarChild[];
}

export const inOrder = <T extends Ordered>(sections: readonly T[]): T[] =>
  sections.toSorted((a, b) => (a.order ?? 100) - (b.order ?? 100));

/** Shares of a panel's height by child; one without has an equal share. */
export type SectionRatios = Readonly<Record<string, number>>;

const MIN_SECTION_RATIO = 0.08;

/** The shares of the expanded children, which add up to 1. */
export function normalizeRatios(ratios: SectionRatios, expanded: readonly string[]): SectionRatios {
  const equal = 1 / expanded.length;
  const shares = expanded.map((id) => [id, ratios[id] ?? equal] as const);
  const sum = shares.reduce((total, [, share]) => total + share, 0);
  return Object.fromEntries(shares.map(([id, share]) => [id, sum > 0 ? share / sum : equal]));
}

/** Gives a part of the panel's height from one of two neighbours to the other. */
export function moveBoundary(
  ratios: SectionRatios,
  expanded: readonly string[],
  [above, below]: readonly [string, string],
  part: number,
): SectionRatios {
  const equal = 1 / expanded.length;
  const hold = (share: number) => clamp(share, MIN_SECTION_RATIO, 1 - MIN_SECTION_RATIO);
  return normalizeRatios(
    {
      ...ratios,
      [above]: hold((ratios[above] ?? equal) + part),
      [below]: hold((ratios[below] ?? equal) - part),
    },
    expanded,
  );
}
