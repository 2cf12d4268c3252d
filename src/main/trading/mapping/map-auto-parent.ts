import type { AutoChild, AutoParent } from '@/ctp-trading/records/auto-parent';
import type { GatewayData } from '@/gateway-protocol/message';
import {
  present,
  readFlag,
  readNumber,
  readRecord,
  readRecords,
  readText,
} from '@/gateway-protocol/read-values';

export function mapAutoParent(data: GatewayData): AutoParent | null {
  const parentId = readText(data.parent_id);
  if (!parentId) return null;
  return {
    parentId,
    payloadHash: readText(data.payload_hash),
    status: readText(data.status),
    requestedVolume: readNumber(data.requested_volume),
    plannedCloseVolume: readNumber(data.planned_close_volume),
    closeFilledVolume: readNumber(data.close_filled_volume),
    openSubmittedVolume: readNumber(data.open_submitted_volume),
    openFilledVolume: readNumber(data.open_filled_volume),
    cancelRequested: readFlag(data.cancel_requested),
    closeItems: readRecords(data.close_items).map(mapAutoChild),
    openItem: mapAutoChild(readRecord(data.open_item)),
  };
}

function mapAutoChild(data: GatewayData): AutoChild {
  const { offset } = data;
  return {
    childId: readText(data.child_id),
    clientOrderId: readText(data.client_order_id),
    offset: offset === 'CLOSE' || offset === 'TODAY' || offset === 'YESTERDAY' ? offset : 'OPEN',
    volume: readNumber(data.volume),
    filledVolume: readNumber(data.filled_volume),
    submitted: readFlag(data.submitted),
    terminal: readFlag(data.terminal),
    submissionUnknown: readFlag(data.submission_unknown),
    ...present({ reservationId: readText(data.reservation_id) || undefined }),
  };
}
