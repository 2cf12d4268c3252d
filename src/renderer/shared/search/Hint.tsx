import { Kbd, KbdGroup } from '@/ui/Kbd';

/** What some keys do. */
export function Hint({ label, keys }: { label: string; keys: readonly string[] }) {
  return (
    <span className="flex items-center gap-1.5 whitespace-nowrap">
      <KbdGroup>
        {keys.map((key) => (
          <Kbd key={key}>{key}</Kbd>
        ))}
      </KbdGroup>
      {label}
    </span>
  );
}
