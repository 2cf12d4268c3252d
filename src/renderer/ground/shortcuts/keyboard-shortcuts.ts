import { isComposing } from '@/ui/composition';

type Modifiers = { shiftKey?: boolean; ctrlKey?: boolean; altKey?: boolean; metaKey?: boolean };

export type KeyBinding = Modifiers & {
  /** "key" is what the press types, "code" the physical key, the same on every layout. */
  field: 'key' | 'code';
  value: string;
  repeat?: boolean;
  defaultPrevented?: boolean;
  /** Ctrl or Command, whichever the system uses. */
  modKey?: boolean;
};

export type KeyboardShortcut = { group: string; label: string; tooltip?: string; binding: KeyBinding };

const EVENT_FIELDS = ['shiftKey', 'ctrlKey', 'altKey', 'metaKey', 'repeat', 'defaultPrevented'] as const;

const WATCHLIST_NAV_MODIFIERS = { altKey: true, shiftKey: false, ctrlKey: false, metaKey: false } as const;
const ORDER_MODIFIERS = {
  shiftKey: true,
  ctrlKey: false,
  altKey: false,
  metaKey: false,
  repeat: false,
} as const;

/** Every shortcut that users are told of; what is shown is drawn from what works. */
export const KEYBOARD_SHORTCUTS = {
  search: {
    group: '常用',
    label: '全局搜索',
    binding: {
      field: 'key',
      value: '/',
      ctrlKey: false,
      altKey: false,
      metaKey: false,
      defaultPrevented: false,
    },
  },
  prevWatchlist: {
    group: '常用',
    label: '上一个自选品种',
    tooltip: '快速切换品种',
    binding: { field: 'code', value: 'ArrowUp', ...WATCHLIST_NAV_MODIFIERS },
  },
  nextWatchlist: {
    group: '常用',
    label: '下一个自选品种',
    tooltip: '快速切换品种',
    binding: { field: 'code', value: 'ArrowDown', ...WATCHLIST_NAV_MODIFIERS },
  },
  openSymbolSelect: {
    group: '常用',
    label: '打开品种选择',
    binding: { field: 'key', value: 'k', modKey: true },
  },
  buy: {
    group: '交易台',
    label: '卖一价买入',
    binding: { field: 'code', value: 'KeyB', ...ORDER_MODIFIERS },
  },
  sell: {
    group: '交易台',
    label: '买一价卖出',
    binding: { field: 'code', value: 'KeyS', ...ORDER_MODIFIERS },
  },
  submitOrder: {
    group: '交易台',
    label: '提交委托',
    binding: { field: 'key', value: 'Enter', ...ORDER_MODIFIERS },
  },
  closeOrderPanel: { group: '交易台', label: '关闭下单面板', binding: { field: 'key', value: 'Escape' } },
} as const satisfies Record<string, KeyboardShortcut>;

export type KeyboardShortcutId = keyof typeof KEYBOARD_SHORTCUTS;

/** How each bound key reads on a key cap. */
export const KEY_LABELS: Readonly<Record<string, string>> = {
  '/': '/',
  k: 'K',
  KeyB: 'B',
  KeyS: 'S',
  Enter: 'Enter',
  Escape: 'Esc',
  ArrowUp: '↑',
  ArrowDown: '↓',
};

type KeyPress = Pick<KeyboardEvent, 'key' | 'code' | (typeof EVENT_FIELDS)[number]> &
  Parameters<typeof isComposing>[0];

export function matchesKeyboardShortcut(binding: KeyBinding, event: KeyPress): boolean {
  return (
    !isComposing(event) &&
    event[binding.field] === binding.value &&
    EVENT_FIELDS.every((field) => binding[field] === undefined || binding[field] === event[field]) &&
    (binding.modKey === undefined || binding.modKey === (event.metaKey || event.ctrlKey))
  );
}

export function isApplePlatform(): boolean {
  return /Mac|iPhone|iPad|iPod/.test(globalThis.navigator?.platform ?? '');
}

export function getKeyboardShortcutKeys({ binding }: Pick<KeyboardShortcut, 'binding'>): string[] {
  const apple = isApplePlatform();
  return [
    binding.modKey && (apple ? '⌘' : 'Ctrl'),
    binding.ctrlKey && 'Control',
    binding.altKey && (apple ? '⌥' : 'Alt'),
    binding.shiftKey && 'Shift',
    binding.metaKey && 'Meta',
    KEY_LABELS[binding.value] ?? binding.value,
  ].filter((label): label is string => typeof label === 'string');
}
