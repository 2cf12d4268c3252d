import { useMemo } from 'react';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';
import { SHANGHAI_TIME_ZONE } from '@/shared-core/clock';
import { isRecord } from '@/shared-core/records';
import {
  createWidgetMemory,
  pageKey,
  readRemembered,
  remember,
  useRemembered,
} from '../../../ground/desk/tabs/widget-memory';
import { readChartIndicators, readIndicatorParams } from '../../../shared/candles/settings/chart-indicators';
import { readChartMode, readShowAtmv } from '../../../shared/candles/settings/chart-settings';
import type { ChartSight } from './chart-sight';
import { DATE_FORMATS, PRICE_SCALES, type ScaleSettings } from './scales';
import { readLook } from './stored-looks';

/** What a chart draws, whichever contract it shows. */
export interface ChartSettings extends ScaleSettings {
  readonly mode: ChartMode;
  readonly indicators: readonly string[];
  readonly indicatorParams: Readonly<Record<string, readonly number[]>>;
  readonly showAtmv: boolean;
  /** In which the times of the bars are written. */
  readonly timezone: string;
  /** Undefined: as the place of the chart wants it. */
  readonly showGrid: boolean | undefined;
  readonly showPreClose: boolean;
}

/** How the bars are drawn: what each place of a chart keeps without a layout. */
export function lookOf({ indicators: _, indicatorParams: __, showAtmv: ___, ...look }: ChartSettings) {
  return look;
}

export interface OpenLayout {
  readonly id: string;
  readonly name: string;
  /** Of its record, as it was read or written last: another one there was saved by another chart. */
  readonly content: string;
}

/** A contract that the chart shows of itself. */
interface ChartPick {
  readonly symbol: string;
  /** Picked while the widget went along with others: it goes before what they show. */
  readonly isLinked: boolean;
}

interface ChartMemory {
  readonly settings: ChartSettings;
  readonly layout?: OpenLayout | undefined;
  /** Of the contract and period that the chart showed last. */
  readonly sight?: { readonly of: string; readonly value: ChartSight } | undefined;
  readonly pick?: ChartPick | undefined;
}

export const TIMEZONES = [
  { value: SHANGHAI_TIME_ZONE, label: '上海' },
  { value: 'Asia/Tokyo', label: '东京' },
  { value: 'Europe/London', label: '伦敦' },
  { value: 'America/New_York', label: '纽约' },
  { value: 'America/Chicago', label: '芝加哥' },
  { value: 'UTC', label: 'UTC' },
] as const;

const FRESH: ChartMemory = { settings: readSettings({}) };

export function readSettings(content: unknown): ChartSettings {
  const given: Partial<Record<keyof ChartSettings, unknown>> = isRecord(content) ? content : {};
  return {
    mode: readChartMode(given.mode),
    indicators: readChartIndicators(given.indicators),
    indicatorParams: readIndicatorParams(given.indicatorParams),
    showAtmv: readShowAtmv(given.showAtmv),
    timezone: TIMEZONES.find(({ value }) => value === given.timezone)?.value ?? SHANGHAI_TIME_ZONE,
    showGrid: typeof given.showGrid === 'boolean' ? given.showGrid : undefined,
    showPreClose: given.showPreClose !== false,
    priceScale: PRICE_SCALES.find(({ value }) => value === given.priceScale)?.value ?? 'normal',
    isPriceScaleInverted: given.isPriceScaleInverted === true,
    dateFormat: DATE_FORMATS.find((format) => format === given.dateFormat) ?? DATE_FORMATS[0],
  };
}

/** The owner of the page's own chart; those of widgets are their keys. */
export const PAGE_CHART = pageKey('advanced-chart');

/**
 * A chart goes when the trading link breaks for a second, or with a look at another tab. The window keeps how it was
 * for the next one in its place; what shall outlive the window, but for its look, is saved as a layout.
 */
const charts = createWidgetMemory<ChartMemory>('advanced-chart', FRESH, ({ pick: _, ...look }) => look);

const orAsStored = (memory: ChartMemory, ownerId: string): ChartMemory =>
  memory === FRESH ? { settings: readSettings(readLook(ownerId)) } : memory;

export function useChartMemory(ownerId: string): ChartMemory {
  const memory = useRemembered(charts, ownerId);
  return useMemo(() => orAsStored(memory, ownerId), [memory, ownerId]);
}

export const readChartMemory = (ownerId: string): ChartMemory =>
  orAsStored(readRemembered(charts, ownerId), ownerId);

export const changeChartMemory = (ownerId: string, change: Partial<ChartMemory>): void =>
  remember(charts, ownerId, { ...readChartMemory(ownerId), ...change });
