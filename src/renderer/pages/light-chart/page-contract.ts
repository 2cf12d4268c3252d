import type { RefObject } from 'react';
import { create, useStore } from 'zustand';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import {
  type LightChartResolution,
  resolveEffectiveLightChartResolution,
} from '@/shared-core/series/light-chart-modes';
import type { SessionOptionLeg, SessionUnderlyingLeg } from '@/strategy-core/session/session-types';
import { useNavigation, useSearchParams } from '../../ground/navigation/navigation';
import { buildLightChartPath } from '../../ground/navigation/page-paths';
import { type ChartState, createChartStore } from './store/chart-store';
import { createLightChartSettingsStore, type LightChartSettingsState } from './store/settings-store';

/** What the chart, the option chain and the sidebars of the page share. Both stores live as long as the window. */

/** The month that the page is about. Another one is another record. */
export interface LightChartSymbol {
  readonly profile: ProductProfile;
  /** YYYYMM */
  readonly expiry: string;
  /** M202509: what the services call it. */
  readonly code: string;
}

/** What is known just now: price, change, volatility, the bar under the crosshair. */
export const chartStore = createChartStore();
export const useChart = <T>(select: (state: ChartState) => T): T => useStore(chartStore, select);

/** What the user has set, kept for his next start. */
export const chartSettings = createLightChartSettingsStore({
  storageName: 'quorvane-tarvik-light-chart-settings',
  storage: () => localStorage,
});
export const useChartSettings = <T>(select: (state: LightChartSettingsState) => T): T =>
  useStore(chartSettings, select);

/** A day by minutes, five days by minutes, or days. */
export const useChartMode = ({ profile }: LightChartSymbol): LightChartResolution =>
  useChartSettings(({ resolution }) => resolveEffectiveLightChartResolution(profile, resolution) ?? '1');

interface TradedLegs {
  readonly optionLegs: readonly SessionOptionLeg[];
  readonly underlyingLegs: readonly SessionUnderlyingLeg[];
  /** So many times the strategy is traded; the legs' lots contain it. */
  readonly strategyLots: number;
}
const NO_LEGS: TradedLegs = { optionLegs: [], underlyingLegs: [], strategyLots: 1 };

/** The picked legs with the lots and prices at which the open ticket would send them now: the heat map shows these. */
export const useTradedLegs = create<TradedLegs>(() => NO_LEGS);
/** The ticket tells of every edit; without legs there is none. */
export const setTradedLegs = (legs: TradedLegs = NO_LEGS): void => useTradedLegs.setState(legs);

/** The chart as it stands on the screen, for a picture of it. */
export interface ChartStageView {
  readonly stageRef: RefObject<HTMLElement | null>;
  /** False while it loads, and while a notice stands in its place. */
  readonly isReady: boolean;
}

/** Goes to the light chart of another month; what else the address says stays. */
export function useOpenLightChart(): (productUnd: string, expiry: string) => void {
  const { push } = useNavigation();
  const query = useSearchParams();
  return (productUnd, expiry) => {
    const path = buildLightChartPath(productUnd, expiry, query.toString());
    if (path) push(path);
  };
}
