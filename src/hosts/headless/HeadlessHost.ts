import { Emitter } from '#engine/Emitter';
import type {
  AssetSource,
  Host,
  KeyValueStore,
  ScreenInfo,
  Sound,
  TextMeasurer,
  TextStyle,
  WallClock,
} from '#engine/Host';
import { estimateTextWidth } from '../estimateTextWidth';

/** Estimates text widths without a font. */
export class EstimatingMeasurer implements TextMeasurer {
  width(text: string, { size, letterSpacing }: TextStyle): number {
    return estimateTextWidth(text, size) + [...text].length * letterSpacing;
  }
}

export class MemoryStore implements KeyValueStore {
  readonly values = new Map<string, string>();

  get(key: string): string | undefined {
    return this.values.get(key);
  }

  set(key: string, value: string): void {
    this.values.set(key, value);
  }

  remove(key: string): void {
    this.values.delete(key);
  }

  clear(): void {
    this.values.clear();
  }
}

/** A clock whose time changes only through `forward` and `sleep`. */
export class ManualClock implements WallClock {
  private timers: { at: number; run: () => void }[] = [];

  constructor(private time = Date.UTC(2026, 0, 5, 4)) {}

  now(): number {
    return this.time;
  }

  after(milliseconds: number, run: () => void): () => void {
    const timer = { at: this.time + milliseconds, run };
    this.timers.push(timer);
    return () => {
      this.timers = this.timers.filter((each) => each !== timer);
    };
  }

  forward(milliseconds: number): void {
    const end = this.time + milliseconds;
    for (;;) {
      const next = this.timers.filter((timer) => timer.at <= end).sort((a, b) => a.at - b.at)[0];
      if (!next) break;
      this.timers = this.timers.filter((each) => each !== next);
      this.time = Math.max(this.time, next.at);
      next.run();
    }
    this.time = end;
  }

  /** Simulates a device that sleeps: the time jumps, and then all timers that are due run. */
  sleep(milliseconds: number): void {
    this.time += milliseconds;
    this.forward(0);
  }
}

/** A host for tests. It draws nothing, keeps its storage in memory, and has a clock that is set by hand. */
export class HeadlessHost implements Host {
  readonly measurer = new EstimatingMeasurer();
  readonly store = new MemoryStore();
  readonly clock = new ManualClock();
  readonly events = new Emitter();
  /** Set by tests that load files. */
  assets?: AssetSource;
  /** Set by tests that play sounds. */
  sound?: Sound;
  readonly logEntries: { level: string; words: unknown[] }[] = [];
  screen: ScreenInfo = {
    window: { width: 750, height: 1334 },
    pixelRatio: 1,
    insets: { top: 0, right: 0, bottom: 0, left: 0 },
  };

  log(level: 'debug' | 'info' | 'warn' | 'error', ...words: unknown[]): void {
    this.logEntries.push({ level, words });
    // Prints errors, so that a test does not hide an unexpected one.
    if (level === 'error' && !this.hidesErrors) console.error(...words);
  }

  constructor(private readonly hidesErrors = false) {}
}
