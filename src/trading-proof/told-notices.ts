/** The titles of all notices, in place of the notices: `vi.mock('@/components/toast/toast', () => import('./told-notices'))`. */
export const told: string[] = [];

const tell = (title: string) => told.push(title);
const kinds = ['success', 'info', 'warning', 'error', 'loading'];

export const toast = Object.assign(tell, Object.fromEntries(kinds.map((kind) => [kind, tell])), {
  dismiss() {},
});
