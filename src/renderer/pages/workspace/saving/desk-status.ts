import { createStore } from 'zustand';

/** How the desk stands with the service. */
export interface DeskStatus {
  /** The list of tabs has come; until then no tab can be made. */
  readonly loaded: boolean;
  /** It could not be fetched yet and is asked for again. */
  readonly loadFailing: boolean;
  /** Changes could not be saved yet and are sent again. */
  readonly saveFailing: boolean;
  readonly isCreatingTab: boolean;
  readonly isDeletingTab: boolean;
  readonly isReorderingTabs: boolean;
}

export const INITIAL_DESK_STATUS: DeskStatus = {
  loaded: false,
  loadFailing: false,
  saveFailing: false,
  isCreatingTab: false,
  isDeletingTab: false,
  isReorderingTabs: false,
};

export const createDeskStatus = () => createStore<DeskStatus>()(() => INITIAL_DESK_STATUS);

export type DeskStatusStore = ReturnType<typeof createDeskStatus>;
