import { useEffect, useRef } from 'react';
import type { TabRename } from './use-tab-rename';

type Props = Pick<TabRename, 'editingName' | 'setEditingName' | 'commit' | 'onKeyDown'>;

/** Takes the place of a tab's name. */
export function RenameInput({ editingName, setEditingName, commit, onKeyDown }: Props) {
  const input = useRef<HTMLInputElement>(null);
  useEffect(() => {
    // A menu that has just closed gives the focus away once more before the next frame.
    const frame = requestAnimationFrame(() => input.current?.select());
    return () => cancelAnimationFrame(frame);
  }, []);
  return (
    <input
      ref={input}
      aria-label="标签页名称"
      value={editingName}
      maxLength={30}
      onChange={(event) => setEditingName(event.target.value)}
      onBlur={commit}
      onKeyDown={onKeyDown}
      className="min-w-0 flex-1 bg-transparent px-0.5 outline-hidden select-text"
    />
  );
}
