/*
 * Lays out two picture buttons, one for an empty canvas and one for a start from a template. It
 * holds no state and doesn't close itself: each click goes straight to the caller's callback.
 */
import type { ReactNode } from 'react';
import { PRESET_WORKSPACE_TEMPLATES } from '../presets/preset-templates';
import { SvgGroupPreview } from '../previews/SvgGroupPreview';
import { SvgPreview } from '../previews/SvgPreview';

interface ChoiceProps {
  caption: string;
  /**
   * Left out for the template choice, which merely opens a page and so stays usable while a tab is
   * being created.
   */
  disabled?: boolean;
  onChoose: () => void;
  /**
   * The preview picture. The caption is placed absolutely over its upper left corner and takes no
   * room from it.
   */
  children: ReactNode;
}

const Choice = ({ caption, disabled, onChoose, children }: ChoiceProps) => (
  <button
    type="button"
    disabled={disabled}
    onClick={onChoose}
    className="relative aspect-video overflow-hidden rounded-md border border-input bg-card text-left transition-colors hover:border-primary disabled:opacity-50"
  >
    {children}
    <span className="absolute top-2 left-2 rounded-sm bg-popover/90 px-1.5 py-0.5 text-sm font-bold">
      {caption}
    </span>
  </button>
);

interface Props {
  /**
   * Blocks the blank canvas during a creation, so a second click can't start another tab.
   */
  isCreating: boolean;
  onOpenBlankTab: () => void;
  onOpenTemplatePage: () => void;
}

/** The two ways to a new tab. */
export const NewTabPopover = ({ isCreating, onOpenBlankTab, onOpenTemplatePage }: Props) => (
  <div className="grid grid-cols-2 gap-3">
    <Choice caption="全新的画布" disabled={isCreating} onChoose={onOpenBlankTab}>
      <SvgPreview name="dot" className="text-muted-foreground opacity-25" />
    </Choice>
    <Choice caption="从已有模板开始" onChoose={onOpenTemplatePage}>
      <SvgGroupPreview widgets={PRESET_WORKSPACE_TEMPLATES[0]?.widgets ?? []} />
    </Choice>
  </div>
);
