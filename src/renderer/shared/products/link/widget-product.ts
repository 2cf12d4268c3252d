import { formatYYYYMM } from '@/shared-core/instruments/expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { ProductLinkValue, WidgetInstrumentLink } from '../../../ground/desk/tabs/link-types';
import {
  getWidgetInstrumentLinkCapability,
  isWidgetInstrumentLinked,
} from '../../../ground/desk/tabs/widget-link';
import type { WidgetMember } from '../../../ground/desk/tabs/workspace-tab';
import { pickDefaultProduct } from '../default-product';
import { pickExpiration } from './pick-expiration';

/** Who gives a tab its product while nobody has chosen one: the first linked widget of the first kind present. */
const COORDINATOR_TYPES = [
  ['chart', 'advancedChart'],
  ['optionChain'],
  ['volatility2dGrid'],
  ['volatilityOptionChain'],
];

export function findCoordinator(members: readonly WidgetMember[]): WidgetMember | undefined {
  const linked = members.filter(isWidgetInstrumentLinked);
  for (const types of COORDINATOR_TYPES) {
    const found = linked.find(({ type }) => types.includes(type));
    if (found) return found;
  }
  return undefined;
}

const textIn = (value: unknown) => (typeof value === 'string' ? value.trim() : '');

export interface WidgetProduct {
  readonly productUnd: string;
  readonly activeProfile: ProductProfile | undefined;
  /** Empty without a product. */
  readonly activeExpiration: string;
  /**
   * What the order keys trade in a widget that shows no month: the one that the tab is about, whose future may trade
   * before it has options and after they have ended.
   */
  readonly tabExpiration: string;
  /**
   * The month that the user chose for the tab, when it has ended since; else empty. Whoever shows one month alone says
   * so and waits for another choice.
   */
  readonly endedExpiration: string;
}

/**
 * The product and month that a widget shows. The choice of its tab goes before what the widget has saved, save for
 * widgets that only receive products: into their config the tab has written its choice, and they may leave it.
 */
export function resolveWidgetProduct(
  member: WidgetMember | null,
  { productSelection, updateSource }: Pick<WidgetInstrumentLink, 'productSelection' | 'updateSource'>,
  profiles: readonly ProductProfile[],
): WidgetProduct {
  const saved = {
    productUnd: textIn(member?.config.productUnd),
    expiration: textIn(member?.config.expiration),
  };
  const role = member && getWidgetInstrumentLinkCapability(member.type)?.role;
  const [first, second] = role === 'receive-product' ? [saved, productSelection] : [productSelection, saved];
  const productUnd =
    first?.productUnd || second?.productUnd || (pickDefaultProduct(profiles)?.productUnd ?? '');
  const activeProfile = profiles.find((profile) => profile.productUnd === productUnd);
  const preferred = first?.expiration || second?.expiration || '';
  const isChosen = productSelection !== null && updateSource !== 'workspace-restore';
  const activeExpiration = activeProfile ? pickExpiration(activeProfile, preferred) : '';
  return {
    productUnd,
    activeProfile,
    activeExpiration,
    tabExpiration: productSelection?.expiration || activeExpiration,
    endedExpiration: isChosen && activeProfile && isBeforeAll(preferred, activeProfile) ? preferred : '',
  };
}

const isBeforeAll = (expiration: string, { availableExpirations }: ProductProfile) =>
  expiration !== '' &&
  availableExpirations.length > 0 &&
  availableExpirations.every(({ exp }) => formatYYYYMM(expiration) < formatYYYYMM(exp));

/** Whether the coordinator is to hand its own product to the tab. What a user has chosen is never overwritten. */
export function needsRestore(
  link: Pick<WidgetInstrumentLink, 'productSelection' | 'effectiveInstrumentId' | 'updateSource'>,
  { selection, instrumentId }: ProductLinkValue,
): boolean {
  const { productSelection: current, effectiveInstrumentId } = link;
  if (!current) return effectiveInstrumentId === '';
  if (link.updateSource !== 'workspace-restore') return false;
  const isSame = current.productUnd === selection.productUnd && current.expiration === selection.expiration;
  return !isSame || effectiveInstrumentId !== instrumentId;
}
