import type { Sound, Voice, VoiceOptions } from '#engine/Host';
import { openLimiter } from './limiter';

/** A decoded sound. `start` and `duration` (in seconds) exclude silence that the encoder has added. */
export interface Recording {
  readonly buffer: AudioBuffer;
  readonly start: number;
  readonly duration: number;
}

/** Seconds of silence that encoders add before a sound. Some browsers do not remove it. */
const ENCODER_DELAY = 1105 / 44100;
/** If the sound's clock has stood still for longer than this, no sound plays. */
const MAX_STANDSTILL_MS = 1000;
const GESTURES = ['pointerup', 'touchend', 'keydown'] as const;

/** Plays sounds with Web Audio. Browsers allow this only after the player's first touch or key press. */
export class WebSound implements Sound {
  /** undefined before the player's first touch or key press, because browsers do not allow sound earlier. */
  private context: AudioContext | undefined;
  private output: AudioNode | undefined;
  private readonly decoder = new OfflineAudioContext(1, 1, 44100);
  private visible = true;
  /** Time of the sound's clock in seconds, as last read. */
  private soundTime = 0;
  /** When `soundTime` was last found to have changed, in milliseconds. */
  private movedAt = 0;

  constructor() {
    // Phones silence a page during calls and alarms, so any touch may have to start the sound again.
    for (const gesture of GESTURES)
      window.addEventListener(gesture, () => this.wake(), { capture: true, passive: true });
  }

  get unlocked(): boolean {
    return this.context?.state === 'running';
  }

  /** Decodes a sound file. `duration` is the length of the original sound in seconds. */
  async decode(bytes: ArrayBuffer, duration: number): Promise<Recording> {
    const buffer = await this.decoder.decodeAudioData(bytes);
    const extraSeconds = buffer.duration - duration;
    const start = extraSeconds > ENCODER_DELAY / 2 ? Math.min(extraSeconds, ENCODER_DELAY) : 0;
    return { buffer, start, duration: Math.min(duration, buffer.duration - start) };
  }

  play(clip: unknown, options: VoiceOptions): Voice | undefined {
    if (!this.context || !this.output || !this.unlocked) return undefined;
    return new WebVoice(this.context, this.output, clip as Recording, options);
  }

  /** Stops all sound while the page is hidden. */
  show(visible: boolean): void {
    this.visible = visible;
    if (!this.context) return;
    if (visible) this.wake();
    else void this.context.suspend();
  }

  private wake(): void {
    if (!this.visible) return;
    this.context ??= new AudioContext({ latencyHint: 'interactive' });
    this.output ??= openLimiter(this.context);
    const { currentTime } = this.context;
    const now = performance.now();
    if (!this.unlocked || currentTime !== this.soundTime) this.movedAt = now;
    this.soundTime = currentTime;
    if (!this.unlocked) {
      // May fail if there was no touch. The next touch tries again.
      this.context.resume().catch(() => undefined);
    } else if (now - this.movedAt > MAX_STANDSTILL_MS) {
      // After a call, the sound of iPhones stays silent until it was suspended, although its state is "running".
      this.movedAt = now;
      void this.context.suspend().then(() => this.wake());
    }
  }
}

/** Plays one sound, which can be paused and resumed. */
class WebVoice implements Voice {
  private readonly gain: GainNode;
  private source: AudioBufferSourceNode | undefined;
  /** Position in the sound at its last pause, in seconds. */
  private offset = 0;
  private startedAt = 0;

  constructor(
    private readonly context: AudioContext,
    output: AudioNode,
    private readonly recording: Recording,
    private readonly options: VoiceOptions,
  ) {
    this.gain = context.createGain();
    this.gain.gain.value = options.volume;
    this.gain.connect(output);
    this.resume();
  }

  get volume(): number {
    return this.gain.gain.value;
  }

  set volume(volume: number) {
    this.gain.gain.value = volume;
  }

  get playing(): boolean {
    return this.source !== undefined;
  }

  pause(): void {
    if (!this.source) return;
    const playedSeconds = (this.context.currentTime - this.startedAt) * (this.options.rate ?? 1);
    this.offset = (this.offset + playedSeconds) % this.recording.duration;
    this.disconnectSource();
  }

  resume(): void {
    if (this.source) return;
    const { buffer, start, duration } = this.recording;
    const source = this.context.createBufferSource();
    source.buffer = buffer;
    source.playbackRate.value = this.options.rate ?? 1;
    source.loop = this.options.loop;
    source.loopStart = start;
    source.loopEnd = start + duration;
    source.connect(this.gain);
    source.onended = () => this.finish(source);
    if (this.options.loop) source.start(0, start + this.offset);
    else source.start(0, start + this.offset, duration - this.offset);
    this.source = source;
    this.startedAt = this.context.currentTime;
  }

  stop(): void {
    this.disconnectSource();
    this.offset = 0;
    this.gain.disconnect();
  }

  private disconnectSource(): void {
    const source = this.source;
    this.source = undefined;
    source?.stop();
    source?.disconnect();
  }

  private finish(source: AudioBufferSourceNode): void {
    if (this.source !== source) return;
    this.stop();
    this.options.onEnd?.();
  }
}
