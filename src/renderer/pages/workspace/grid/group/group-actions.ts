/** What the grid does for a group that loses a member. */
export interface GroupActions {
  /** Gives the member a place of its own. */
  readonly split: (groupId: string, memberId: string) => void;
  /** The member is being dragged out by its tab. */
  readonly beginSplitDrag: (groupId: string, memberId: string) => void;
  readonly moveSplitDrag: (ghost: Element) => void;
  readonly dropSplitDrag: () => void;
}
