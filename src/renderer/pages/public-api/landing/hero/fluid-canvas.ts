import { isSoftwareRenderer, releaseContext } from '@/components/decorative/software-renderer';
import { FRAG_SRC, VERT_SRC } from './fluid-shader';

const FRAME_MS = 1000 / 30;
/** The picture's own time runs slowly, and a stall counts as a tenth of a second at most. */
const CLOCK_RATE = 0.00017;
const MOST_STEP_MS = 100;

const MOST_PIXEL_RATIO = 1.5;
const MOST_WIDTH = 1400;
const MOST_AREA = 1_000_000;

/** The pixels of a canvas, and how many of them are drawn; the picture is stretched over the others. */
export function fluidSize(width: number, height: number, pixelRatio: number) {
  const ratio = Math.min(pixelRatio || 1, MOST_PIXEL_RATIO);
  const pixelWidth = Math.max(1, Math.floor(width * ratio));
  const pixelHeight = Math.max(1, Math.floor(height * ratio));
  const scale = Math.min(1, MOST_WIDTH / pixelWidth, Math.sqrt(MOST_AREA / (pixelWidth * pixelHeight)));
  return {
    pixelWidth,
    pixelHeight,
    drawnWidth: Math.max(1, Math.floor(pixelWidth * scale)),
    drawnHeight: Math.max(1, Math.floor(pixelHeight * scale)),
  };
}

function createProgram(gl: WebGL2RenderingContext): WebGLProgram | undefined {
  const program = gl.createProgram();
  for (const [type, source] of [
    [gl.VERTEX_SHADER, VERT_SRC],
    [gl.FRAGMENT_SHADER, FRAG_SRC],
  ] as const) {
    const shader = gl.createShader(type);
    if (!shader) return undefined;
    gl.shaderSource(shader, source);
    gl.compileShader(shader);
    gl.attachShader(program, shader);
    // It goes together with the program.
    gl.deleteShader(shader);
  }
  gl.linkProgram(program);
  return gl.getProgramParameter(program, gl.LINK_STATUS) ? program : undefined;
}

function openContext(canvas: HTMLCanvasElement): WebGL2RenderingContext | undefined {
  const gl = canvas.getContext('webgl2', {
    alpha: true,
    premultipliedAlpha: false,
    antialias: false,
    depth: false,
    powerPreference: 'low-power',
    failIfMajorPerformanceCaveat: true,
  });
  if (!gl) return undefined;
  // Drawn by the processor it would cost a whole core.
  if (!isSoftwareRenderer(gl)) return gl;
  releaseContext(gl);
  return undefined;
}

/**
 * Draws the moving colours while the canvas can be seen, and one still picture for users who want no motion. Returns
 * how to end it. Where the machine can't draw it cheaply, the canvas stays empty.
 */
export function startFluid(canvas: HTMLCanvasElement, isStill: boolean): () => void {
  const gl = openContext(canvas);
  if (!gl) return () => {};
  const program = createProgram(gl);
  if (!program) {
    releaseContext(gl);
    return () => {};
  }

  // biome-ignore lint/correctness/useHookAtTopLevel: it belongs to the canvas, not to React
  gl.useProgram(program);
  gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer());
  gl.bufferData(gl.ARRAY_BUFFER, new Float32Array([-1, -1, 1, -1, -1, 1, 1, 1]), gl.STATIC_DRAW);
  const position = gl.getAttribLocation(program, 'a_position');
  gl.enableVertexAttribArray(position);
  gl.vertexAttribPointer(position, 2, gl.FLOAT, false, 0, 0);
  const uniform = (name: string) => gl.getUniformLocation(program, name);
  const clock = uniform('u_time');
  const isTouch = matchMedia('(hover: none), (pointer: coarse)').matches;
  gl.uniform1f(uniform('u_lightCore'), isTouch ? 0.1 : 0.22);
  gl.uniform1f(uniform('u_lightHalo'), isTouch ? 0.16 : 0.38);

  let frame = 0;
  let isVisible = false;
  let isLost = false;
  let mustDraw = true;
  let time = 0;
  let lastTick = 0;
  let lastStamp = 0;

  const stop = () => {
    cancelAnimationFrame(frame);
    frame = lastTick = lastStamp = 0;
  };
  const canDraw = () => !isLost && isVisible && !document.hidden;
  const kick = () => {
    stop();
    if (canDraw() && (!isStill || mustDraw)) frame = requestAnimationFrame(draw);
  };

  function draw(stamp: number): void {
    if (!gl || !canDraw()) return;
    if (!mustDraw && lastTick && stamp - lastTick < FRAME_MS) {
      frame = requestAnimationFrame(draw);
      return;
    }
    if (!isStill && lastStamp) time += CLOCK_RATE * Math.min(stamp - lastStamp, MOST_STEP_MS);
    lastTick = lastTick ? stamp - ((stamp - lastTick) % FRAME_MS) : stamp;
    lastStamp = stamp;
    gl.uniform1f(clock, time);
    gl.viewport(0, 0, canvas.width, canvas.height);
    gl.drawArrays(gl.TRIANGLE_STRIP, 0, 4);
    canvas.style.opacity = '1';
    mustDraw = false;
    if (!isStill) frame = requestAnimationFrame(draw);
  }

  const resize = () => {
    const size = fluidSize(canvas.clientWidth, canvas.clientHeight, devicePixelRatio);
    canvas.width = size.drawnWidth;
    canvas.height = size.drawnHeight;
    gl.uniform2f(uniform('u_resolution'), size.drawnWidth, size.drawnHeight);
    gl.uniform2f(uniform('u_grainResolution'), size.pixelWidth, size.pixelHeight);
    mustDraw = true;
    kick();
  };
  const lose = () => {
    isLost = true;
    stop();
    canvas.style.opacity = '0';
  };

  const sizes = new ResizeObserver(resize);
  sizes.observe(canvas);
  const views = new IntersectionObserver(
    (entries) => {
      isVisible = entries.at(-1)?.isIntersecting ?? false;
      kick();
    },
    { threshold: 0.001 },
  );
  views.observe(canvas);
  document.addEventListener('visibilitychange', kick);
  canvas.addEventListener('webglcontextlost', lose);

  return () => {
    stop();
    sizes.disconnect();
    views.disconnect();
    document.removeEventListener('visibilitychange', kick);
    canvas.removeEventListener('webglcontextlost', lose);
    releaseContext(gl);
  };
}
