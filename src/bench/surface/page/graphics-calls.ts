/** What has been asked of the graphics card so far. */
export const graphicsCalls = { frames: 0, buffers: 0, textures: 0 };

const card = WebGL2RenderingContext.prototype;

/** Counts every call of a function of the card, and what it adds to or takes from the card's memory. */
function count(name: keyof WebGL2RenderingContext, what: keyof typeof graphicsCalls, step: number): void {
  const call = card[name] as (...args: unknown[]) => unknown;
  Object.assign(card, {
    [name](this: WebGL2RenderingContext, ...args: unknown[]) {
      graphicsCalls[what] += step;
      return call.apply(this, args);
    },
  });
}

count('clear', 'frames', 1);
count('createBuffer', 'buffers', 1);
count('deleteBuffer', 'buffers', -1);
count('createTexture', 'textures', 1);
count('deleteTexture', 'textures', -1);
