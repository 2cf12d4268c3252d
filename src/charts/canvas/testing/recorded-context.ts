type Transform = { a: number; e: number; f: number };
export type Painted = [name: string, ...values: unknown[]];

const SHAPES = new Set([
  'fillRect',
  'moveTo',
  'lineTo',
  'bezierCurveTo',
  'arc',
  'rect',
  'fillText',
  'fill',
  'stroke',
]);
/** Settings that say how something looks. */
const LOOKS = new Set(['fillStyle', 'strokeStyle', 'font', 'globalAlpha', 'lineWidth']);

/** For tests: a drawing context that notes what is painted, and where on the screen. */
export function createRecordedContext(): { context: CanvasRenderingContext2D; painted: Painted[] } {
  const painted: Painted[] = [];
  let now: Transform = { a: 1, e: 0, f: 0 };
  const saved: Transform[] = [];
  const onScreen = (values: unknown[]) => {
    // Texts come before their place.
    let isY = false;
    return values.map((value) => {
      if (typeof value !== 'number') return value;
      const place = value * now.a + (isY ? now.f : now.e);
      isY = !isY;
      return place;
    });
  };
  const own: Record<string, unknown> = {
    getTransform: () => ({ ...now }),
    setTransform(a: number, _b: number, _c: number, _d: number, e: number, f: number) {
      now = { a, e, f };
    },
    translate(x: number, y: number) {
      now = { ...now, e: now.e + x * now.a, f: now.f + y * now.a };
    },
    save: () => saved.push(now),
    restore() {
      now = saved.pop() ?? now;
    },
    clearRect: () => painted.splice(0),
    measureText: (text: string) => ({ width: text.length * 7 }),
    createLinearGradient: () => ({ addColorStop() {} }),
  };
  const context = new Proxy(own, {
    get: (_, name: string) =>
      own[name] ?? ((...values: unknown[]) => SHAPES.has(name) && painted.push([name, ...onScreen(values)])),
    set(_, name: string, value) {
      if (LOOKS.has(name)) painted.push([name, typeof value === 'object' ? 'gradient' : value]);
      return true;
    },
  });
  return { context: context as unknown as CanvasRenderingContext2D, painted };
}
