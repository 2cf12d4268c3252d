import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import type { OiBundle, OiFrame } from '@/http/panorama/panorama-contract';
import { type OiQueryData, oiQueries } from '@/http/panorama/panorama-queries';
import {
  isOiSymbolPresent,
  type OiSectorRow,
  type OiSymbolRow,
  zipFrameRows,
  zipSectorRows,
} from './frame-rows';
import { useOiFilterStore } from './hidden-symbols';
import { shownFrame, useOiStore } from './panorama-store';

const EMPTY_FRAMES: readonly OiFrame[] = [];
const EMPTY_ROWS: readonly OiSymbolRow[] = [];
const EMPTY_SECTOR_ROWS: readonly OiSectorRow[] = [];

const selectBundle = ({ bundle }: OiQueryData) => bundle;

/** The day as far as it is known; nothing while none is. */
export const useOiBundle = (): OiBundle | undefined =>
  useQuery({ ...oiQueries.panorama(), enabled: false, select: selectBundle }).data ?? undefined;

export function useOiFrame() {
  const bundle = useOiBundle();
  const frames = bundle?.frames ?? EMPTY_FRAMES;
  const maxFrame = Math.max(0, frames.length - 1);
  const frameIdx = shownFrame(
    useOiStore((state) => state.frameIdx),
    maxFrame,
  );
  return { bundle, maxFrame, frameIdx, activeFrame: frames[frameIdx] ?? null };
}

export interface OiView {
  /** Without those that the user has hidden. */
  rows: readonly OiSymbolRow[];
  /** All that there are at this time, hidden ones included. */
  availableRows: readonly OiSymbolRow[];
  /** The service adds sectors up: no hidden product changes them. */
  sectorRows: readonly OiSectorRow[];
  /** All products of the market, for its summary. */
  allRows: readonly OiSymbolRow[];
}

export function useOiView(bundle: OiBundle | undefined, frame: OiFrame | null): OiView {
  const hidden = useOiFilterStore((state) => state['close-symbol']);
  const allRows = useMemo(
    () => (bundle && frame ? zipFrameRows(bundle, frame) : EMPTY_ROWS),
    [bundle, frame],
  );
  const availableRows = useMemo(() => allRows.filter(isOiSymbolPresent), [allRows]);
  const sectorRows = useMemo(
    () => (bundle && frame ? zipSectorRows(bundle.sector_names, frame.sector_agg) : EMPTY_SECTOR_ROWS),
    [bundle, frame],
  );
  const rows = useMemo(() => allRows.filter(({ symbol }) => !hidden.includes(symbol)), [allRows, hidden]);
  return useMemo(
    () => ({ rows, availableRows, sectorRows, allRows }),
    [rows, availableRows, sectorRows, allRows],
  );
}
