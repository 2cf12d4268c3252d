import type { ComponentType } from 'react';

/** What a file in sections/ exports as `section`; it needs no other registration. */
export type KitSection = { title: string; Content: ComponentType };

const files = import.meta.glob<{ section: KitSection }>('./sections/*.tsx', { eager: true });

/** In the order of their file names. */
export const sections = Object.entries(files).map(([path, { section }]) => ({
  id: path.replace(/^.*\/(.*)\.tsx$/, '$1'),
  ...section,
}));
