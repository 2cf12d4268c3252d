import { recordsIn } from '@/shared-core/records';
import { http } from '../client/api-client';
import { FLOW_PATHS, type FlowAlertRecord } from './flow-contract';

/** The latest unusual trades, the newest first. */
export const getFlowAlert = async (signal?: AbortSignal) =>
  recordsIn(await http<FlowAlertRecord[]>({ path: FLOW_PATHS.alerts, signal }));
