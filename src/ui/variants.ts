import { cn } from './cn';

type Groups = Record<string, Record<string, string>>;
type Choice<G extends Groups> = { [K in keyof G]?: keyof G[K] | null };

/** The class names of a component that comes in several looks; what is not chosen takes its default. */
export function variants<G extends Groups>(
  base: string,
  groups: G,
  defaults: { [K in keyof G]: keyof G[K] },
) {
  return (choice: Choice<G> & { className?: string } = {}): string => {
    const chosen = Object.keys(groups).map((group: keyof G & string) => {
      const name = (choice as Choice<G>)[group] ?? defaults[group];
      return groups[group]?.[name as string];
    });
    return cn(base, chosen, choice.className);
  };
}

export type VariantOf<F> = F extends (choice?: infer C) => string ? Omit<NonNullable<C>, 'className'> : never;
