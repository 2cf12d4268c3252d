/*
 * Connects RightPanel to the page: rows come from the view context, the selection from the store,
 * and clicks go to selectEntity.
 */
import { useOiStore } from '../data/panorama-store';
import { OiPanoramaSymbolFilter } from '../filter/OiPanoramaSymbolFilter';
import { selectEntity } from '../select-entity';
import { useOiViewContext } from '../view-context';
import { RightPanel } from './RightPanel';

/**
 * One element made at module level keeps its identity between renders, so it does not defeat the
 * memo on RightPanel.
 */
const SYMBOL_FILTER = <OiPanoramaSymbolFilter />;

export function WorkbenchSidePanel() {
  const { rows, sectorRows } = useOiViewContext();
  const selected = useOiStore((state) => state.selected);
  return (
    <RightPanel
      rows={rows}
      sectorRows={sectorRows}
      selected={selected}
      onSelect={selectEntity}
      symbolFilter={SYMBOL_FILTER}
    />
  );
}
