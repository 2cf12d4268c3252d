import { create } from 'zustand';
import { clamp } from '@/shared-core/format/numbers';

export type OiViewMode = 'symbol' | 'sector';

export type OiSelection = { kind: 'symbol'; symbol: string } | { kind: 'sector'; name: string };

interface OiState {
  /** Null follows the newest frame. */
  frameIdx: number | null;
  playing: boolean;
  viewMode: OiViewMode;
  selected: OiSelection | null;
}

/** `maxFrame` is always the index of the last frame. */
interface OiStore extends OiState {
  setFrameIdx: (maxFrame: number, index: number) => void;
  togglePlaying: (maxFrame: number) => void;
  /** One step of the replay; the last one leads back to the present. */
  advance: (maxFrame: number) => void;
  setViewMode: (mode: OiViewMode) => void;
  /** Selecting the selected one again clears the selection. */
  select: (entity: OiSelection | null) => void;
}

/** What a selection is in table and chart. */
export const selectionId = (selection: OiSelection): string =>
  selection.kind === 'symbol' ? selection.symbol : selection.name;

const isSame = (one: OiSelection | null, other: OiSelection | null): boolean =>
  one !== null && one.kind === other?.kind && selectionId(one) === selectionId(other);

const START: OiState = { frameIdx: null, playing: false, viewMode: 'symbol', selected: null };

export const useOiStore = create<OiStore>()((set) => ({
  ...START,
  setFrameIdx: (maxFrame, index) =>
    set({ frameIdx: index >= maxFrame ? null : Math.max(0, index), playing: false }),
  togglePlaying: (maxFrame) =>
    set(({ playing, frameIdx }) => {
      if (maxFrame < 1) return {};
      if (playing) return { playing: false };
      return { playing: true, frameIdx: frameIdx === null || frameIdx >= maxFrame ? 0 : frameIdx };
    }),
  advance: (maxFrame) =>
    set(({ playing, frameIdx }) => {
      if (!playing || frameIdx === null) return {};
      const next = frameIdx + 1;
      return next < maxFrame ? { frameIdx: next } : { frameIdx: null, playing: false };
    }),
  setViewMode: (viewMode) => set({ viewMode, selected: null }),
  select: (entity) => set(({ selected }) => ({ selected: isSame(entity, selected) ? null : entity })),
}));

export const resetPanorama = (): void => useOiStore.setState(START);

/** The index of the frame on the screen. */
export const shownFrame = (frameIdx: number | null, maxFrame: number): number =>
  clamp(frameIdx ?? maxFrame, 0, maxFrame);
