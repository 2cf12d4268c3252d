/**
 * Screens name icons by text, as "set:name". All of them are drawn from one set, so that they look alike; a
 * name of another set stands for its counterpart there.
 */
export const ICON_COUNTERPARTS: Readonly<Record<string, string>> = {
  'mingcute:radar-line': 'lucide:radar',
  'uil:history': 'lucide:history',
  'material-symbols:check-circle': 'lucide:circle-check',
};
