import type { GatewayData } from '@/gateway-protocol/message';
import type { GatewayPushType, GatewayRequestType } from '@/gateway-protocol/message-types';
import type { Refusal } from '../desk/refusal';

/** Tells the client something by itself. */
export type Push = (type: GatewayPushType, data: GatewayData, reqId?: string) => void;

/** The way back to whoever has sent a request. */
export interface Reply {
  /** The request is taken; what follows tells the rest. */
  ack(data?: GatewayData): void;
  refuse(refusal: Refusal, data?: GatewayData): void;
  /** A row of the answer. */
  push(type: GatewayPushType, data: GatewayData): void;
}

export type Handler = (data: GatewayData, reply: Reply) => void | Promise<void>;

export type Handlers<Type extends GatewayRequestType> = Readonly<Record<Type, Handler>>;
