import { createContext, type ReactNode, use } from 'react';

export interface OverseasMarketConfig {
  /** Whether overseas markets are offered at all. */
  enableOverseasMarkets: boolean;
}

const ConfigContext = createContext<OverseasMarketConfig | null>(null);
let globalConfig: OverseasMarketConfig = { enableOverseasMarkets: false };

export function OverseasMarketConfigProvider(props: { config: OverseasMarketConfig; children: ReactNode }) {
  // During the render, so that code outside the component tree finds it as soon as the first page runs.
  globalConfig = props.config;
  return <ConfigContext value={props.config}>{props.children}</ConfigContext>;
}

export function useOverseasMarketConfig(): OverseasMarketConfig {
  const config = use(ConfigContext);
  if (!config) {
    throw new Error(
      'useOverseasMarketConfig: OverseasMarketConfigProvider not found. Please wrap your app in OverseasMarketConfigProvider.',
    );
  }
  return config;
}

export const getGlobalOverseasMarketConfig = (): OverseasMarketConfig => globalConfig;
