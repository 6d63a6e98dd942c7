import type { AudioClip } from '../assets/assets';
import { Component } from '../Component';
import { engine } from '../Engine';
import type { Voice } from '../Host';
import { component, stored } from '../metadata';

/** Plays one clip at a time, and any number of short sounds beside it, through the host. */
@component('AudioSource')
export class AudioSource extends Component {
  @stored clip: AudioClip | undefined = undefined;
  @stored loop = false;
  @stored playOnLoad = false;
  private loudness = 1;
  private voice: Voice | undefined;
  /** Silenced only by being hidden. */
  private asleep = false;

  /** 0 to 1. */
  @stored
  get volume(): number {
    return this.loudness;
  }

  set volume(volume: number) {
    this.loudness = Math.min(1, Math.max(0, volume));
    if (this.voice) this.voice.volume = this.loudness;
  }

  /** False too while the host may not sound yet: on the web, before the first touch. */
  get playing(): boolean {
    return this.voice?.playing ?? false;
  }

  /** From the start, or from where it was paused. */
  play(): void {
    if (this.voice && !this.voice.playing) {
      this.voice.resume();
      return;
    }
    this.stop();
    if (!this.clip) return;
    const voice = engine.host.sound?.play(this.clip.data, {
      loop: this.loop,
      volume: this.loudness,
      onEnd: () => {
        if (this.voice === voice) this.voice = undefined;
      },
    });
    this.voice = voice;
  }

  pause(): void {
    this.asleep = false;
    this.voice?.pause();
  }

  stop(): void {
    const voice = this.voice;
    this.voice = undefined;
    voice?.stop();
  }

  /** A short sound of its own; nothing stops it. */
  playOneShot(clip: AudioClip, volumeScale = 1): void {
    engine.host.sound?.play(clip.data, { loop: false, volume: this.loudness * volumeScale });
  }

  override onEnable(): void {
    if (this.asleep) this.voice?.resume();
    this.asleep = false;
  }

  override start(): void {
    if (this.playOnLoad) this.play();
  }

  override onDisable(): void {
    if (!this.playing) return;
    this.voice?.pause();
    this.asleep = true;
  }

  override onDestroy(): void {
    this.stop();
  }
}
