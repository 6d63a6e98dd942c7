import type { Sound, Voice, VoiceOptions } from '#engine/Host';
import type { Machine, RuntimeSound } from './Machine';

/** Plays sounds through the runtime. A clip is the path or address of a sound file. */
export class MiniSound implements Sound {
  readonly unlocked = true;
  private count = 0;

  constructor(private readonly machine: Machine) {}

  /**
   * Returns undefined if too many sounds are playing, or if the runtime cannot play any. The last slot is reserved for
   * sounds that repeat.
   */
  play(clip: unknown, options: VoiceOptions): Voice | undefined {
    const { maxSounds = Number.POSITIVE_INFINITY } = this.machine;
    if (this.count >= maxSounds - (options.loop ? 0 : 1)) return undefined;
    const sound = this.machine.createInnerAudioContext?.();
    if (!sound) return undefined;
    sound.src = String(clip);
    sound.loop = options.loop;
    sound.volume = Math.min(1, options.volume);
    if (options.rate !== undefined && 'playbackRate' in sound) sound.playbackRate = options.rate;
    this.count++;
    return new MiniVoice(sound, () => this.count--, options.onEnd);
  }
}

class MiniVoice implements Voice {
  playing = false;
  private isOver = false;

  constructor(
    private readonly sound: RuntimeSound,
    private readonly onFree: () => void,
    private readonly onEnd: (() => void) | undefined,
  ) {
    this.resume();
    // Added after `play()`, because vivo ignores listeners that were added before it.
    sound.onEnded(() => this.ended());
    // A sound that cannot be played counts as ended, so that the caller's `onEnd` runs.
    sound.onError?.(() => this.ended());
  }

  get volume(): number {
    return this.sound.volume;
  }

  set volume(volume: number) {
    this.sound.volume = Math.min(1, volume);
  }

  pause(): void {
    if (this.isOver) return;
    this.playing = false;
    this.sound.pause();
  }

  resume(): void {
    if (this.isOver) return;
    this.playing = true;
    this.sound.play();
  }

  stop(): void {
    if (this.isOver) return;
    this.isOver = true;
    this.playing = false;
    this.sound.stop();
    this.free();
  }

  private ended(): void {
    if (this.isOver) return;
    this.isOver = true;
    this.playing = false;
    this.free();
    this.onEnd?.();
  }

  private free(): void {
    this.sound.destroy?.();
    this.onFree();
  }
}
