/** What has been asked of the graphics card so far, and what is kept there. */
const counts = { frames: 0, buffers: 0 };
const contexts: WebGL2RenderingContext[] = [];

export const graphicsCalls = () => ({
  ...counts,
  contexts: contexts.filter((context) => !context.isContextLost()).length,
});

function watch<T extends object>(owner: T, name: keyof T & string, called: (result: unknown) => void): void {
  const call = owner[name] as (...args: unknown[]) => unknown;
  Object.assign(owner, {
    [name](this: T, ...args: unknown[]) {
      const result = call.apply(this, args);
      called(result);
      return result;
    },
  });
}

const card = WebGL2RenderingContext.prototype;
watch(card, 'clear', () => counts.frames++);
watch(card, 'createBuffer', () => counts.buffers++);
watch(card, 'deleteBuffer', () => counts.buffers--);
watch(HTMLCanvasElement.prototype, 'getContext', (context) => {
  if (context instanceof WebGL2RenderingContext && !contexts.includes(context)) contexts.push(context);
});
