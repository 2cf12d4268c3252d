import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { Order } from '@/ctp-trading/records/order';
import type { OrderSubmissionMode } from '@/ctp-trading/requests/place-order';
import type { ThresholdCheckItem } from '@/ctp-trading/requests/thresholds';
import type { RequestCommand } from '@/ctp-trading/requests/trading-command';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';

/**
 * What the trading runtime and the windows hand each other. The trading state, its records and the commands
 * are those of ctp-trading; here stand only the envelopes around them.
 */

/** Ends the snapshot of a window that subscribes: the state itself has come before, as state updates. */
export interface CtpSnapshot {
  readonly marketData: readonly MarketTick[];
}

export interface CtpRuntimeEndpoint {
  readonly host: string;
  readonly port: number;
  readonly gatewayDisabled: boolean;
  readonly sitesCatalogStatus: SitesCatalogStatus;
  readonly orderSubmissionMode: OrderSubmissionMode;
}

export type SitesCatalogStatus = 'idle' | 'ready' | 'failed';

type RiskReason =
  | 'threshold_auto_set_timeout'
  | 'threshold_auto_set_failed'
  | 'threshold_check_failed'
  | 'threshold_triggered'
  /** An order would be amended while the exchange may take no new one. */
  | 'market_closed';

/** A question about an order that waits for the answer of the window that sent it. */
export interface RiskRequest {
  readonly reason: RiskReason;
  readonly message: string;
  readonly orderPayload: Readonly<Record<string, unknown>>;
  /** The order that would be cancelled, where it is known. */
  readonly cancelled?: Order | undefined;
  readonly items?: readonly ThresholdCheckItem[];
  readonly failures?: readonly { readonly indicator: string; readonly message: string }[];
}

export type SoundCue =
  | 'orderSubmitted'
  | 'orderPartiallyFilled'
  | 'orderFilled'
  | 'orderCanceled'
  | 'orderRejected'
  | 'newAlertNotification';

interface FeedbackSound {
  readonly type: 'sound';
  readonly sound: SoundCue;
}

export interface FeedbackNotification {
  readonly type: 'notification';
  readonly title: string;
  readonly description: string;
  readonly tone: 'success' | 'info' | 'warning' | 'error';
  readonly sound?: SoundCue;
  readonly suppressOnLoginRoute?: boolean;
  /** A toast with the key of the one shown less than 1500 ms before is dropped. */
  readonly dedupKey?: string;
  readonly multiline?: boolean;
  /** Takes the place of the notice of the same name, in every window. */
  readonly id?: string;
  /** Only corrects that notice: says nothing when the user has closed it. */
  readonly corrects?: boolean;
  /** Nothing else on the screen tells of it: the toast stays for longer, or until the user closes it. */
  readonly stays?: boolean | 'until-closed';
  /** What the user can do about it with one click. */
  readonly action?: {
    readonly label: string;
    readonly commands: readonly RequestCommand[];
    /** Opens the change of a stop order with this offset filled in; nothing is sent before the user has seen it. */
    readonly changesStop?: { readonly conditionalId: string; readonly offset: Offset };
  };
  /** The order that the notice says was refused, by its client order id. */
  readonly refusedOrderId?: string;
  /** What was refused, and why: several refusals for one reason share a notice. */
  readonly refusal?: { readonly order: string; readonly reason: string };
  /** Short good news of orders, a line each, the newest last: all such news share a notice. */
  readonly news?: readonly string[];
  readonly presentation?: 'toast' | 'dialog';
  /** Set per window on the way: whether this window plays the cue. */
  readonly playSound?: boolean;
}

export type CtpFeedback = FeedbackNotification | FeedbackSound;
