import { fieldsOf, sameFields } from './same-fields';

/** An order that the gateway carries out as closing orders and one opening order. */
export interface AutoParent {
  readonly parentId: string;
  readonly payloadHash: string;
  readonly status: string;
  readonly requestedVolume: number;
  readonly plannedCloseVolume: number;
  readonly closeFilledVolume: number;
  readonly openSubmittedVolume: number;
  readonly openFilledVolume: number;
  readonly cancelRequested: boolean;
  readonly closeItems: readonly AutoChild[];
  readonly openItem: AutoChild;
}

export interface AutoChild {
  readonly childId: string;
  readonly clientOrderId: string;
  /** The gateway's own words here, not those of order offsets. */
  readonly offset: 'OPEN' | 'CLOSE' | 'TODAY' | 'YESTERDAY';
  readonly volume: number;
  readonly filledVolume: number;
  readonly submitted: boolean;
  readonly terminal: boolean;
  readonly submissionUnknown: boolean;
  readonly reservationId?: string;
}

const autoChildrenEqual = sameFields<AutoChild>(
  fieldsOf<AutoChild>({
    childId: true,
    clientOrderId: true,
    offset: true,
    volume: true,
    filledVolume: true,
    submitted: true,
    terminal: true,
    submissionUnknown: true,
    reservationId: true,
  }),
);

const autoParentScalarsEqual = sameFields<AutoParent>(
  fieldsOf<Omit<AutoParent, 'closeItems' | 'openItem'>>({
    parentId: true,
    payloadHash: true,
    status: true,
    requestedVolume: true,
    plannedCloseVolume: true,
    closeFilledVolume: true,
    openSubmittedVolume: true,
    openFilledVolume: true,
    cancelRequested: true,
  }),
);

export function autoParentsEqual(left: AutoParent, right: AutoParent): boolean {
  return (
    autoParentScalarsEqual(left, right) &&
    autoChildrenEqual(left.openItem, right.openItem) &&
    left.closeItems.length === right.closeItems.length &&
    left.closeItems.every((child, index) => autoChildrenEqual(child, right.closeItems[index]!))
  );
}
