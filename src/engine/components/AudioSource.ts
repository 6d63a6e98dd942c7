import type { AudioClip } from '../assets/assets';
import { Component } from '../Component';
import { engine } from '../Engine';
import type { Voice } from '../Host';
import { clamp } from '../math';
import { component, stored } from '../metadata';

/** Plays one clip, such as the music, and short sounds at the same time. */
@component('AudioSource')
export class AudioSource extends Component {
  @stored clip: AudioClip | undefined = undefined;
  @stored loop = false;
  @stored playOnLoad = false;
  /** Speed of the clip, such as 2 for twice as fast. A new value has no effect on a clip that has already started. */
  @stored rate = 1;
  private sourceVolume = 1;
  private share = 1;
  private voice: Voice | undefined;
  /** True if the clip was paused because the node became inactive. It then continues when the node is active again. */
  private isPausedByDisable = false;

  /** Volume of the clip and of short sounds, from 0 to 1. */
  @stored
  get volume(): number {
    return this.sourceVolume;
  }

  set volume(volume: number) {
    this.sourceVolume = clamp(volume, 0, 1);
    this.applyVolume();
  }

  /** Factor from 0 to 1 by which `volume` is multiplied for the clip. Does not affect short sounds. */
  get clipVolume(): number {
    return this.share;
  }

  set clipVolume(share: number) {
    this.share = clamp(share, 0, 1);
    this.applyVolume();
  }

  /** True while the clip is playing. False after `play()` if the host does not allow sound yet. */
  get playing(): boolean {
    return this.voice?.playing ?? false;
  }

  /** Starts the clip, or continues it if it was paused. */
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

  /** Plays a short sound to its end. It cannot be stopped. */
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
