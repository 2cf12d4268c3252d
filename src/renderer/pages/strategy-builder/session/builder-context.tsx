import { createContext, type ReactNode, use } from 'react';
import { type StrategyBuilder, type StrategyBuilderInputs, useStrategyBuilder } from './use-strategy-builder';

const BuilderContext = createContext<StrategyBuilder | null>(null);

/** Runs one builder for everything below it. */
export function StrategyBuilderProvider({
  children,
  ...inputs
}: StrategyBuilderInputs & { children: ReactNode }) {
  return <BuilderContext value={useStrategyBuilder(inputs)}>{children}</BuilderContext>;
}

export function useStrategyBuilderContext(): StrategyBuilder {
  const builder = use(BuilderContext);
  if (!builder) throw new Error('useStrategyBuilderContext: StrategyBuilderProvider not found.');
  return builder;
}
