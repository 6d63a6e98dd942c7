import type { Sound, Voice, VoiceOptions } from '#engine/Host';
import type { Machine, RuntimeSound } from './Machine';

export interface SoundFile {
  /** Path on the phone, or URL. */
  address: string;
  /**
   * Downloads the file again, and returns its new `address`. undefined if the file is not stored on the phone, or if it
   * was already downloaded again.
   */
  reload: (() => Promise<string>) | undefined;
}

/** Plays sounds through the runtime. A clip is a `SoundFile`. */
export class MiniSound implements Sound {
  readonly unlocked = true;
  /** All sounds that play or are paused. */
  private readonly voices = new Set<MiniVoice>();

  constructor(private readonly machine: Machine) {
    machine.onAudioInterruptionEnd?.(() => {
      for (const voice of [...this.voices]) voice.onInterruptionEnd();
    });
    const endShortSounds = () => {
      for (const voice of [...this.voices]) voice.endIfShort();
    };
    // The runtime pauses all sounds of a hidden game, and never reports their end. Too many such sounds would block new ones.
    machine.onHide?.(endShortSounds);
    // Ends sounds that were started while the game was hidden.
    machine.onShow?.(endShortSounds);
  }

  /**
   * Returns undefined if too many sounds are playing, or if the runtime cannot play any. The last slot is reserved for
   * sounds that repeat.
   */
  play(clip: unknown, options: VoiceOptions): Voice | undefined {
    const { maxSounds = Number.POSITIVE_INFINITY } = this.machine;
    if (this.voices.size >= maxSounds - (options.loop ? 0 : 1)) return undefined;
    const sound = this.machine.createInnerAudioContext?.();
    if (!sound) return undefined;
    const file = clip as SoundFile;
    sound.src = file.address;
    sound.loop = options.loop;
    sound.volume = Math.min(1, options.volume);
    if (options.rate !== undefined && 'playbackRate' in sound) sound.playbackRate = options.rate;
    return new MiniVoice(sound, file, this.voices, options.onEnd);
  }
}

class MiniVoice implements Voice {
  playing = false;
  private isOver = false;

  constructor(
    private readonly sound: RuntimeSound,
    private readonly file: SoundFile,
    private readonly voices: Set<MiniVoice>,
    private readonly onEnd: (() => void) | undefined,
  ) {
    voices.add(this);
    this.resume();
    // Added after `play()`, because vivo ignores listeners that were added before it.
    sound.onEnded(() => this.finish());
    sound.onError?.(() => void this.reload());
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
    this.release();
  }

  /**
   * Called when a call or an alarm has ended. The runtime has paused all sounds, and continues none. Music starts again.
   * Other sounds end, because they are too late now.
   */
  onInterruptionEnd(): void {
    if (this.playing && this.sound.loop) this.sound.play();
    else this.endIfShort();
  }

  /** Ends the sound if it is playing and does not repeat. */
  endIfShort(): void {
    if (this.playing && !this.sound.loop) this.finish();
  }

  /**
   * Called when the sound cannot be played. Downloads its file again, because the phone may have deleted it. If this
   * does not help, the sound counts as ended, so that the caller's `onEnd` runs. Music does not end, because the reason
   * can be a call. It starts again after the call.
   */
  private async reload(): Promise<void> {
    const { file, sound } = this;
    const { reload } = file;
    if (!reload) {
      if (!sound.loop) this.finish();
      return;
    }
    file.reload = undefined;
    file.address = await reload();
    if (this.isOver) return;
    sound.src = file.address;
    if (this.playing) sound.play();
  }

  private finish(): void {
    if (this.isOver) return;
    this.isOver = true;
    this.playing = false;
    this.release();
    this.onEnd?.();
  }

  private release(): void {
    this.sound.destroy?.();
    this.voices.delete(this);
  }
}
