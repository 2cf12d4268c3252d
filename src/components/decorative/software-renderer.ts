/** Without a graphics card the processor draws in its place; browsers don't refuse that by themselves. */
const SOFTWARE_RENDERER = /swiftshader|llvmpipe|software/i;

export function isSoftwareRenderer(gl: WebGL2RenderingContext): boolean {
  const details = gl.getExtension('WEBGL_debug_renderer_info');
  return SOFTWARE_RENDERER.test(
    String(gl.getParameter(details ? details.UNMASKED_RENDERER_WEBGL : gl.RENDERER)),
  );
}

/** A window has but sixteen contexts. */
export const releaseContext = (gl: WebGL2RenderingContext): void =>
  gl.getExtension('WEBGL_lose_context')?.loseContext();
