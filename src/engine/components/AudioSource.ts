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
  /** How fast, and so how high, the clip plays: 2 is an octave up. It counts from the next start on. */
  @stored rate = 1;
  private sourceVolume = 1;
  private share = 1;
  private voice: Voice | undefined;
  /** Silenced only by being hidden. */
  private isPausedByDisable = false;

  /** 0 to 1. */
  @stored
  get volume(): number {
    return this.sourceVolume;
  }

  set volume(volume: number) {
    this.sourceVolume = Math.min(1, Math.max(0, volume));
    this.applyVolume();
  }

  /** 0 to 1, of the clip alone: short sounds beside it keep their loudness. */
  get clipVolume(): number {
    return this.share;
  }

  set clipVolume(share: number) {
    this.share = Math.min(1, Math.max(0, share));
    this.applyVolume();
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
      volume: this.sourceVolume * this.share,
      rate: this.rate,
      onEnd: () => {
        if (this.voice === voice) this.voice = undefined;
      },
    });
    this.voice = voice;
  }

  pause(): void {
    this.isPausedByDisable = false;
    this.voice?.pause();
  }

  stop(): void {
    const voice = this.voice;
    this.voice = undefined;
    voice?.stop();
  }

  /** A short sound of its own; nothing stops it. */
  playOneShot(clip: AudioClip, volumeScale = 1, rate = 1): void {
    engine.host.sound?.play(clip.data, { loop: false, volume: this.sourceVolume * volumeScale, rate });
  }

  override onEnable(): void {
    if (this.isPausedByDisable) this.voice?.resume();
    this.isPausedByDisable = false;
  }

  override start(): void {
    if (this.playOnLoad) this.play();
  }

  override onDisable(): void {
    if (!this.playing) return;
    this.voice?.pause();
    this.isPausedByDisable = true;
  }

  override onDestroy(): void {
    this.stop();
  }

  private applyVolume(): void {
    if (this.voice) this.voice.volume = this.sourceVolume * this.share;
  }
}
