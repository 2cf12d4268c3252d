/*
 * Keeps layouts as templates that a user can list, change, delete and share by a short code. New
 * templates come from one of the user's layouts or from an imported template, and both ways pass
 * through `add`, which copies the content and draws a new code. Changing and deleting search the
 * user's own list, while importing searches everybody's.
 */
import { randomInt } from 'node:crypto';
import { z } from 'zod';
import { WORKSPACE_PATHS } from '@/http/workspace/workspace-contract';
import type { User } from '../account/account-book';
import { ServiceFailure } from '../failure';
import { personal, type Route } from '../route';
import type { Belonging } from './belongings';
import { type Layout, layoutContent } from './layout-routes';

/** Its id is the code by which others import it. */
export type Template = z.output<typeof layoutContent> & { id: string };

/**
 * Without I, O, 0 and 1, which are easily confused. The 32 signs make 32^4 = 1,048,576 codes of
 * four.
 */
const LETTERS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
const CODE_LENGTH = 4;

/** Layouts that a user starts new tabs from, and shares. */
export function templateRoutes(templates: Belonging<Template>, layouts: Belonging<Layout>): Route[] {
  // Draws until a code is free among the templates of all users, not just this one's, because an
  // import looks a code up among all of them.
  const newCode = (): string => {
    const taken = new Set(templates.all().map(({ id }) => id));
    for (;;) {
      const letters = Array.from({ length: CODE_LENGTH }, () => LETTERS[randomInt(LETTERS.length)]);
      const code = letters.join('');
      if (!taken.has(code)) return code;
    }
  };
  const add = (user: User, content: z.output<typeof layoutContent>): Template => {
    // Picked by name, so that the id and `sort` of a layout, the id of a shared template and any
    // extra fields stay behind.
    const { name, icon, version, activeHotkeysWidgetId, widgets } = content;
    const template = { id: newCode(), name, icon, version, activeHotkeysWidgetId, widgets };
    templates.put(user, [...templates.of(user), template]);
    return template;
  };
  const requireTemplate = (list: readonly Template[], id = ''): Template => {
    const template = list.find((candidate) => candidate.id === id);
    if (!template) throw new ServiceFailure(404, '模板不存在');
    return template;
  };

  return [
    personal('GET', WORKSPACE_PATHS.templates, ({ user }) => templates.of(user)),
    personal(
      'PUT',
      WORKSPACE_PATHS.template,
      ({ user, params, body }) => {
        const known = requireTemplate(templates.of(user), params.id);
        // The id is put last because the loose body may contain one; codes already handed out stay
        // valid.
        const template = { ...known, ...body, id: known.id };
        templates.put(
          user,
          templates.of(user).map((item) => (item === known ? template : item)),
        );
        return template;
      },
      { body: layoutContent },
    ),
    personal('DELETE', WORKSPACE_PATHS.template, ({ user, params }) => {
      const removed = requireTemplate(templates.of(user), params.id);
      templates.put(
        user,
        templates.of(user).filter((item) => item !== removed),
      );
    }),
    personal(
      'POST',
      WORKSPACE_PATHS.templatesFromLayout,
      ({ user, body }) => {
        const layout = layouts.of(user).find(({ id }) => id === body.layoutId);
        if (!layout) throw new ServiceFailure(404, '没有该布局');
        // The name from the request replaces the layout's own.
        return add(user, { ...layout, name: body.name });
      },
      { body: z.object({ layoutId: z.string(), name: z.string().trim().min(1) }) },
    ),
    personal(
      'POST',
      WORKSPACE_PATHS.templatesImport,
      ({ user, body }) => {
        // Codes have no small letters, so 'ab2c' finds 'AB2C'.
        const shared = requireTemplate(templates.all(), body.code.toUpperCase());
        // Importing one's own template returns it unchanged. Somebody else's becomes a copy with
        // its own code, unaffected by later changes to the source, and importing it twice gives
        // two copies.
        return templates.of(user).includes(shared) ? shared : add(user, shared);
      },
      { body: z.object({ code: z.string().length(CODE_LENGTH) }) },
    ),
  ];
}
