/** "{ticker} · {period}" with the values of those names; one without a value stays as written. */
export const formatTemplateString = (template: string, values: Record<string, unknown>): string =>
  template.replace(/\{(\w+)\}/g, (placeholder, name) => String(values[name] ?? placeholder));
