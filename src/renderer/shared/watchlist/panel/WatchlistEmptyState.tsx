/*
 * Fills the space of an absent list with a centred star, a title and a description. StarState
 * accepts further content below them, and WatchlistEmptyState uses that place for a labelled add
 * button.
 */
import { StarIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { type AddProps, WatchlistAddDialog } from './WatchlistAddDialog';

/**
 * Without children the block ends after the description.
 */
type StarStateProps = { title: string; description: string; children?: ReactNode };

/** Stands where the list would be. */
export const StarState = ({ title, description, children }: StarStateProps) => (
  <div className="flex h-full flex-col items-center justify-center gap-2 p-6 text-center text-xs">
    <StarIcon aria-hidden="true" className="size-9 stroke-1 text-muted-foreground" />
    <p className="text-sm font-semibold">{title}</p>
    <p className="text-muted-foreground">{description}</p>
    {children}
  </div>
);

/**
 * Passes addDisabled on rather than hiding the button, so a click can still explain why adding is
 * not possible.
 */
export const WatchlistEmptyState = ({
  title,
  description,
  addDisabled,
  addDisabledTitle,
  searchTrigger,
}: AddProps & StarStateProps) => (
  <StarState title={title} description={description}>
    <WatchlistAddDialog
      buttonSize="sm"
      buttonLabel="添加标的"
      disabled={addDisabled}
      disabledTitle={addDisabledTitle}
      searchTrigger={searchTrigger}
    />
  </StarState>
);
