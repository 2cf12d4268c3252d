import { trackGexOiActivated } from '../../ground/session/page-events';
import { type OiSelection, useOiStore } from './data/panorama-store';

/** The user's click on a product or sector, in the chart or in the table. */
export function selectEntity(entity: OiSelection | null): void {
  useOiStore.getState().select(entity);
  if (useOiStore.getState().selected) trackGexOiActivated('entity_select');
}
