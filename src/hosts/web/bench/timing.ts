/* Functions that measure drawing. Times are in milliseconds. */

const FRAMES = 30;
const ROUNDS = 60;
const RUNS = 5;

export const median = (values: readonly number[]): number => [...values].sort((a, b) => a - b)[values.length >> 1] ?? 0;

/**
 * Measures several ways of drawing in turns, so that other programs on the machine slow all of them equally. Returns
 * the medians of the fastest run.
 */
export function compareTimes(functions: readonly (() => void)[]): number[] {
  const results = Array.from({ length: RUNS }, () => measureOnce(functions));
  const sum = (times: readonly number[]) => times.reduce((all, time) => all + time, 0);
  return results.sort((a, b) => sum(a) - sum(b))[0] ?? [];
}

function measureOnce(functions: readonly (() => void)[]): number[] {
  const times = functions.map((): number[] => []);
  for (let round = 0; round < ROUNDS; round++) {
    for (const [index, run] of functions.entries()) {
      const start = performance.now();
      for (let frame = 0; frame < FRAMES; frame++) run();
      times[index]?.push((performance.now() - start) / FRAMES);
    }
  }
  return times.map(median);
}

/** Runs `run` with a canvas of one pixel. All calls are made, but the graphics card has almost nothing to draw. */
export async function withoutPainting<T>(canvas: HTMLCanvasElement, run: () => Promise<T>): Promise<T> {
  const { width, height } = canvas;
  canvas.width = 1;
  canvas.height = 1;
  try {
    return await run();
  } finally {
    canvas.width = width;
    canvas.height = height;
  }
}

export function countDraws(gl: WebGL2RenderingContext, draw: () => void): number {
  let count = 0;
  const original = gl.drawElements;
  gl.drawElements = (...more) => {
    count++;
    original.apply(gl, more);
  };
  draw();
  Reflect.deleteProperty(gl, 'drawElements');
  return count;
}
