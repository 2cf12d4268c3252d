/** Keeps the newest samples; new ones take the place of the oldest. */
class SampleBuffer {
  /**
   * A ring of fixed size: once it is full, the cursor stands on the oldest sample.
   */
  readonly #samples: Float64Array;
  #count = 0;
  #cursor = 0;

  constructor(capacity: number) {
    this.#samples = new Float64Array(capacity);
  }

  add(value: number): void {
    this.#samples[this.#cursor] = value;
    // With room for 120, the 121st sample goes to index 0 and the count stays at 120.
    this.#cursor = (this.#cursor + 1) % this.#samples.length;
    this.#count = Math.min(this.#count + 1, this.#samples.length);
  }
  toArray(): number[] {
    // Leaves out places not yet filled, whose zeros would pull the average down. After a wrap the
    // order is no longer that of time. The result is a copy, so sorting it can't disturb the ring.
    return [...this.#samples.subarray(0, this.#count)];
  }
}

/**
 * Sorts the given array in place, so it must be the caller's own copy. Without samples all figures
 * are 0, which avoids a division by zero.
 */
function summarizeSamples(values: number[]) {
  if (values.length === 0) return { sampleCount: 0, average: 0, p95: 0, p99: 0, max: 0 };
  values.sort((a, b) => a - b);
  // Takes a real sample, without interpolation: of 120 values p99 is ceil(118.8) - 1, index 118. A
  // single value is its own percentile.
  const percentile = (share: number) => values[Math.ceil(values.length * share) - 1]!;
  const average = values.reduce((sum, value) => sum + value, 0) / values.length;
  return {
    sampleCount: values.length,
    average,
    p95: percentile(0.95),
    p99: percentile(0.99),
    max: values.at(-1)!,
  };
}

/** How much a chart shows, and how long its frames took. */
export class ChartMetrics {
  readonly live = {
    frameCount: 0,
    lastFrameDurationMs: 0,
    lastInteractionFrameLatencyMs: 0,
    visibleBars: 0,
    totalBars: 0,
    movingAveragePoints: 0,
    paneCount: 0,
    priceScaleCount: 0,
    seriesCount: 0,
    priceAxisWidth: 0,
  };
  readonly #frames = new SampleBuffer(120);
  readonly #latencies = new SampleBuffer(120);
  /** When the user did what the next frame will show. */
  #interactionStartedAt: number | undefined;

  interactionStarted(time: number): void {
    // Of several interactions before one frame the first counts, so the latency is the longest
    // wait.
    this.#interactionStartedAt ??= time;
  }

  /**
   * startedAt must come from performance.now() too, or the difference means nothing.
   */
  frameDrawn(startedAt: number): void {
    const now = performance.now();
    this.live.frameCount++;
    this.live.lastFrameDurationMs = now - startedAt;
    this.#frames.add(now - startedAt);
    // A frame that no interaction led to adds no latency sample, and the last latency stays as it
    // was.
    if (this.#interactionStartedAt === undefined) return;
    this.live.lastInteractionFrameLatencyMs = now - this.#interactionStartedAt;
    this.#latencies.add(now - this.#interactionStartedAt);
    this.#interactionStartedAt = undefined;
  }

  read() {
    const frames = summarizeSamples(this.#frames.toArray());
    const latencies = summarizeSamples(this.#latencies.toArray());
    return {
      ...this.live,
      frameDurationSampleCount: frames.sampleCount,
      averageFrameDurationMs: frames.average,
      p95FrameDurationMs: frames.p95,
      p99FrameDurationMs: frames.p99,
      maxFrameDurationMs: frames.max,
      interactionFrameSampleCount: latencies.sampleCount,
      averageInteractionFrameLatencyMs: latencies.average,
      p95InteractionFrameLatencyMs: latencies.p95,
      p99InteractionFrameLatencyMs: latencies.p99,
      maxInteractionFrameLatencyMs: latencies.max,
    };
  }
}
export type CanvasChartMetrics = ReturnType<ChartMetrics['read']>;
