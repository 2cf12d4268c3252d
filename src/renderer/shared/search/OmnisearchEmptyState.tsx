export type QuickChip = { label: string; path: string };

type OmnisearchEmptyStateProps = { quickChips: readonly QuickChip[]; onSelectChip: (path: string) => void };

/** Before anything is typed. */
export function OmnisearchEmptyState({ quickChips, onSelectChip }: OmnisearchEmptyStateProps) {
  return (
    <div className="m-2 rounded-md border border-dashed px-4 py-8 text-center">
      <p className="text-sm">搜索品种或工具</p>
      <p className="mt-1 text-muted-foreground">
        {['品种：如 上证50、CU', '工具：如 GEX、曲面、仓单'].join('\u3000·\u3000')}
      </p>
      {quickChips.length > 0 && (
        // biome-ignore lint/a11y/noStaticElementInteractions: a command menu around it must not take Enter away from the buttons
        <div
          className="mt-5 flex flex-wrap justify-center gap-1.5"
          onKeyDown={(event) => event.stopPropagation()}
        >
          {quickChips.map(({ label, path }) => (
            <button
              key={path}
              type="button"
              className="h-7 rounded-full border border-input px-3 transition-colors hover:border-primary-ink hover:text-primary-ink"
              onClick={() => onSelectChip(path)}
            >
              {label}
            </button>
          ))}
        </div>
      )}
    </div>
  );
}
