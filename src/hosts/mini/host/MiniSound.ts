import type { Sound, Voice, VoiceOptions } from '#engine/Host';
import type { Machine, RuntimeSound } from './Machine';

/** Sounds that the runtime plays by their address; it keeps what it has downloaded. */
export class MiniSound implements Sound {
  readonly unlocked = true;

  constructor(private readonly machine: Machine) {}

  play(clip: unknown, options: VoiceOptions): Voice | undefined {
    const sound = this.machine.createInnerAudioContext?.();
    if (!sound) return undefined;
    sound.src = String(clip);
    sound.loop = options.loop;
    sound.volume = Math.min(1, options.volume);
    if (options.rate !== undefined) sound.playbackRate = options.rate;
    return new MiniVoice(sound, options.onEnd);
  }
}

class MiniVoice implements Voice {
  playing = false;
  private isOver = false;

  constructor(
    private readonly sound: RuntimeSound,
    private readonly onEnd: (() => void) | undefined,
  ) {
    sound.onEnded(() => this.ended());
    // A sound that cannot be played is over; whoever waits for its end goes on.
    sound.onError(() => this.ended());
    this.resume();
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
    this.sound.destroy();
  }

  private ended(): void {
    if (this.isOver) return;
    this.isOver = true;
    this.playing = false;
    this.sound.destroy();
    this.onEnd?.();
  }
}
