import type { ReactNode } from 'react';
import type { WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';
import { SvgGroupPreview } from '../previews/SvgGroupPreview';
import { MAX_TEMPLATE_WIDGETS } from './widget-limit';

interface Props {
  name: string;
  widgets: readonly WorkspaceItem[];
  onChoose: () => void;
  disabled?: boolean;
  /** Beside the name. */
  menu?: ReactNode;
  /** Below the name. */
  subtitle?: string;
}

export const TemplateCard = ({ name, widgets, onChoose, disabled, menu, subtitle }: Props) => (
  <li className="min-w-0">
    <button
      type="button"
      aria-label={name}
      disabled={disabled}
      className="block w-full rounded-lg border bg-card p-2 transition-colors hover:border-primary focus-visible:border-primary disabled:opacity-60"
      onClick={onChoose}
    >
      <SvgGroupPreview widgets={widgets.slice(0, MAX_TEMPLATE_WIDGETS)} />
    </button>
    <div className="mt-1.5 flex h-6 items-center gap-1 px-1">
      <span className="min-w-0 flex-1 truncate font-semibold" title={name}>
        {name}
      </span>
      {menu}
    </div>
    {subtitle && <p className="px-1 text-muted-foreground">{subtitle}</p>}
  </li>
);

export const TemplateCards = ({ children }: { children: ReactNode }) => (
  // At most four in a row, each at least 16rem wide.
  <ul className="grid grid-cols-[repeat(auto-fill,minmax(max(16rem,calc((100%-3rem)/4)),1fr))] gap-4">
    {children}
  </ul>
);
