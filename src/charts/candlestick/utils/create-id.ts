let lastId = 0;

/** Never the same twice in a window. */
export const createId = (prefix: string): string => `${prefix}${++lastId}`;
