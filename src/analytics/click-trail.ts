import { addTarvikBreadcrumb } from './breadcrumbs';

const CLICKABLE = 'button, a, [role="button"], [data-observability-name], input, select';
const NAMES = ['data-observability-name', 'aria-label', 'title', 'id'];

/** Leaves a breadcrumb for every click on a control, also for those that the page stops on their way. */
export function installUserActionBreadcrumbs(): void {
  window.addEventListener(
    'click',
    ({ target }) => {
      const control = target instanceof Element ? target.closest(CLICKABLE) : null;
      if (!control) return;
      const tag = control.tagName.toLowerCase();
      addTarvikBreadcrumb({
        type: 'user_action',
        name: NAMES.map((attribute) => control.getAttribute(attribute)).find(Boolean) ?? tag,
        safeContext: { tag, role: control.getAttribute('role'), type: control.getAttribute('type') },
      });
    },
    { capture: true },
  );
}
