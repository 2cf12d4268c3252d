import { Leaf, Moon, Sun } from 'lucide-react';
import { useEffect, useState } from 'react';
import { cn } from '@/ui/cn';
import type { TarvikTheme, TarvikThemeName } from '../../ground/window/theme/themes';

export const THEME_ICONS = { light: Sun, claude: Leaf, dark: Moon } as const;

/** Width of a button and the gap after it. */
const SLOT_PX = 28;

interface ClientThemeToggleProps {
  themes: readonly TarvikTheme[];
  theme: TarvikThemeName;
  onThemeChange(theme: TarvikThemeName): void;
}

export function ClientThemeToggle({ themes, theme, onThemeChange }: ClientThemeToggleProps) {
  // The mark fades in where the active theme is instead of being there before anything else.
  const [mounted, setMounted] = useState(false);
  useEffect(() => setMounted(true), []);
  const activeIndex = mounted ? themes.findIndex(({ id }) => id === theme) : -1;

  return (
    <div role="radiogroup" aria-label="切换主题" className="relative grid grid-cols-3 gap-1">
      <span
        aria-hidden="true"
        className="absolute top-0 left-0 size-6 rounded-full bg-secondary transition-all duration-300 ease-out"
        style={{ translate: `${Math.max(0, activeIndex) * SLOT_PX}px`, opacity: mounted ? 1 : 0 }}
      />
      {themes.map(({ id, label }, index) => {
        const Icon = THEME_ICONS[id];
        return (
          // biome-ignore lint/a11y/useSemanticElements: a native radio cannot hold the icon
          <button
            key={id}
            type="button"
            role="radio"
            aria-checked={index === activeIndex}
            aria-label={label}
            title={label}
            className={cn(
              'relative flex size-6 items-center justify-center rounded-full transition-colors',
              index === activeIndex ? 'text-foreground' : 'text-muted-foreground hover:text-foreground',
            )}
            onClick={() => onThemeChange(id)}
          >
            <Icon className="size-3.5" />
          </button>
        );
      })}
    </div>
  );
}
