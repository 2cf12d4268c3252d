import { type ReactNode, useLayoutEffect, useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import { TarvikToaster } from '@/components/toast/TarvikToaster';
import { cn } from '@/ui/cn';
import { ScaledPage } from '@/ui/ScaledPage';
import { TooltipProvider } from '@/ui/Tooltip';
import { sections } from './sections';

const THEMES = ['dark', 'light', 'claude'].map((key) => ({ key, label: key }));

/** The address may choose: ?theme=light&section=20-buttons&zoom=1.25, as the content zoom of the app */
const address = new URLSearchParams(location.search);

const zoom = Number(address.get('zoom')) || undefined;

/** Scaled like a page of the app, in a box of the window's height; unscaled, the page grows with its content. */
function Page({ children }: { children: ReactNode }) {
  if (!zoom) return <main className="min-w-0 flex-1 space-y-4 p-4">{children}</main>;
  return (
    <main className="relative h-screen min-w-0 flex-1 overflow-hidden">
      <ScaledPage className="absolute space-y-4 overflow-auto p-4" scale={zoom}>
        {children}
      </ScaledPage>
    </main>
  );
}

export function KitPage() {
  const [theme, setTheme] = useState(address.get('theme') ?? 'dark');
  const [only, setOnly] = useState(address.get('section'));
  const shown = sections.filter((section) => !only || section.id === only);

  useLayoutEffect(() => {
    document.documentElement.className = theme;
  }, [theme]);

  return (
    <TooltipProvider>
      <div className="flex min-h-full">
        <nav
          aria-label="Sections"
          className="sticky top-0 h-screen w-40 shrink-0 overflow-y-auto border-r bg-card p-2"
        >
          {[{ id: null, title: 'All' }, ...sections].map(({ id, title }) => (
            <button
              key={title}
              data-section={id}
              type="button"
              aria-pressed={only === id}
              onClick={() => setOnly(id)}
              className={cn(
                'block w-full rounded-md px-2 py-1 text-left text-muted-foreground hover:bg-accent',
                only === id && 'bg-accent font-semibold text-foreground',
              )}
            >
              {title}
            </button>
          ))}
        </nav>
        <Page>
          <PillTabs items={THEMES} activeKey={theme} onChange={setTheme} />
          {shown.map(({ id, title, Content }) => (
            <section key={id} aria-label={title} className="rounded-md border bg-card">
              <h2 className="border-b px-3 py-1.5 font-semibold">{title}</h2>
              <div className="grid gap-4 p-3">
                <Content />
              </div>
            </section>
          ))}
        </Page>
      </div>
      <TarvikToaster />
    </TooltipProvider>
  );
}
