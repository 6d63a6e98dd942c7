import type { Sound, Voice, VoiceOptions } from '#engine/Host';

/** A silent sound. It never ends by itself. */
export class SilentVoice implements Voice {
  volume: number;
  playing = true;

  constructor(
    readonly clip: unknown,
    readonly options: VoiceOptions,
  ) {
    this.volume = options.volume;
  }

  pause(): void {
    this.playing = false;
  }

  resume(): void {
    this.playing = true;
  }

  stop(): void {
    this.playing = false;
  }

  end(): void {
    this.playing = false;
    this.options.onEnd?.();
  }
}

/** Records the sounds that are played, in order. */
export class HeadlessSound implements Sound {
  readonly unlocked = true;
  readonly voices: SilentVoice[] = [];

  play(clip: unknown, options: VoiceOptions): Voice {
    const voice = new SilentVoice(clip, options);
    this.voices.push(voice);
    return voice;
  }
}
