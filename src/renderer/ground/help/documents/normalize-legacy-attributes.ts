const LEGACY_STYLE = /style=\{\{([^}]*)\}\}/g;
const DECLARATION = /([A-Za-z]+)\s*:\s*(?:'([^']*)'|"([^"]*)"|(\d+(?:\.\d+)?))/g;

const toCssName = (name: string) => name.replace(/[A-Z]/g, (capital) => `-${capital.toLowerCase()}`);

/** Older documents write styles as object literals: style={{color: 'red'}} becomes style="color:red". */
export function normalizeLegacyMdxAttributes(markdown: string): string {
  return markdown.replace(LEGACY_STYLE, (_all, inner: string) => {
    const declarations = [...inner.matchAll(DECLARATION)].map(
      ([, name = '', single, double, number]) => `${toCssName(name)}:${single ?? double ?? number}`,
    );
    return declarations.length > 0 ? `style="${declarations.join(';')}"` : '';
  });
}
