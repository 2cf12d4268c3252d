/*
 * Draws one widget of the catalogue as a button with its label and preview. It keeps no state: a
 * click reports a choice, while pointer and focus both report pointing, so the keyboard gets the
 * same signals as the mouse.
 */
import { isSecondHalf } from '@/ui/double-click';
import type { WidgetFacts } from '../../../ground/desk/catalogue/widget-facts';
import { SvgPreview } from '../previews/SvgPreview';

interface Props {
  widget: WidgetFacts;
  onChoose: () => void;
  /** The pointer or the focus comes to the card, or leaves it. */
  onPoint: (isPointedAt: boolean) => void;
}

/**
 * When isSecondHalf holds for a click, the choice is skipped, so a double click does not choose
 * the widget twice.
 */
export const WidgetCard = ({ widget, onChoose, onPoint }: Props) => (
  <button
    type="button"
    title={widget.description}
    className="flex min-w-0 flex-col gap-1.5 rounded-md border bg-card p-2 text-left transition-colors hover:border-primary hover:bg-accent focus-visible:border-primary"
    onClick={(event) => isSecondHalf(event) || onChoose()}
    onPointerEnter={() => onPoint(true)}
    onPointerLeave={() => onPoint(false)}
    onFocus={() => onPoint(true)}
    onBlur={() => onPoint(false)}
  >
    <span className="w-full truncate text-xs font-semibold">{widget.label}</span>
    <span className="aspect-41/20 w-full">
      <SvgPreview name={widget.preview} />
    </span>
  </button>
);
