import type { AudioClip } from '#engine/assets/assets';
import { AudioSource } from '#engine/components/AudioSource';
import { engine } from '#engine/Engine';
import { clamp } from '#engine/math';
import { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AssetsManager } from './assets/AssetsManager';
import { BaseManager } from './BaseManager';
import { Entry } from './Entry';
import { SettingAudioPrefKey, SettingMusicPrefKey } from './FrameworkDefine';
import { AudioPath, FANFARES } from './generated/AudioPath';
import { Logger } from './Logger';
import { liveEventByName } from './liveEventByName';
import { PrefUtils } from './PrefUtils';
import { pitch } from './pitch';
import { registerClass } from './registry';
import { retryUntilLoaded } from './retryUntilLoaded';
import { TickManager } from './TickManager';
import { TimerManager } from './TimerManager';

/** Heard so often that they must not sound the same twice: buttons, the basket, merges. */
const OFTEN = new Set<string>(
  Object.entries(AudioPath).flatMap(([name, path]) => (/^SFX_(BUTTONPRESS|BASKET|COLLECTITEM)/.test(name) ? path : [])),
);
/** By so many cents up or down. */
const SPREAD = 18;
/** What is left of the music under a great moment, and the seconds in which it steps back and returns. */
const BEHIND = { volume: 0.5, leaves: 0.15, returns: 0.9 } as const;

const varied = (path: string): number => (OFTEN.has(path) ? pitch(((Math.random() * 2 - 1) * SPREAD) / 100) : 1);

const isSilent = (): boolean => engine.host.sound?.unlocked === false;

/** Plays one piece of music at a time and any number of effects; clips are kept once loaded. */
@registerClass('AudioManager')
export class AudioManager extends BaseManager {
  private source: AudioSource | undefined;
  private loopsNode: Node | undefined;
  private readonly loops = new Map<string, AudioSource>();
  /** Begun and not stopped; their clips may still be on their way. */
  private readonly wantedLoops = new Set<string>();
  private readonly clips = new Map<string, AudioClip>();
  private readonly loading = new Set<string>();
  private readonly comingMusic = new Map<string, Promise<AudioClip | undefined>>();
  private readonly playedThisFrame = new Set<string>();
  private musicPath = '';
  private retryTimer = 0;
  /** Game time at which the last great moment has faded. */
  private clearUntil = 0;
  private inFront = true;

  override onDestroy(): void {
    for (const path of this.clips.keys()) Entry.getManager(AssetsManager)?.releaseAsset(path, 'audio');
    this.clips.clear();
    this.source = undefined;
    this.stopAllLoopAudio();
  }

  /** The sounds under the finger are there before the first touch: late ones feel broken. */
  override onGameStart(): void {
    this.prepare(AudioPath.SFX_BUTTONPRESS, AudioPath.POPUP_SHOW, AudioPath.SFX_TISHI);
  }

  /** Loads sounds that must not come late. */
  prepare(...paths: readonly string[]): void {
    for (const path of paths) {
      this.clipOf(path).catch((error: unknown) => Logger.warn(`The sound "${path}" could not be loaded ahead.`, error));
    }
  }

  override onUpdate(): void {
    this.playedThisFrame.clear();
  }

  override onAppEnterBackground(): void {
    this.inFront = false;
    this.stopMusic();
  }

  override onAppEnterForeground(): void {
    this.inFront = true;
    this.resumeMusic();
  }

  /** Music and short effects come from the boot node, which outlives every scene. */
  setupAudioSource(node: Node): void {
    const source = node.getComponent(AudioSource) ?? node.addComponent(AudioSource);
    source.playOnLoad = false;
    this.source = source;
    this.loopsNode = new Node('AudioManager');
    node.addChild(this.loopsNode);
  }

  get isMusicOn(): boolean {
    return PrefUtils.getBool(SettingMusicPrefKey, true);
  }

  set isMusicOn(on: boolean) {
    PrefUtils.setBool(SettingMusicPrefKey, on);
  }

  get isAudioOn(): boolean {
    return PrefUtils.getBool(SettingAudioPrefKey, true);
  }

  set isAudioOn(on: boolean) {
    this.stopAllLoopAudio();
    PrefUtils.setBool(SettingAudioPrefKey, on);
  }

  set volume(volume: number) {
    if (this.source) this.source.volume = clamp(volume, 0, 1);
  }

  get isMusicPlaying(): boolean {
    return this.source?.playing ?? false;
  }

  /** `rate`: see `pitch`; sounds that are heard all the time vary a little by themselves. */
  playAudio(path: string, volume = 1, rate?: number): void {
    this.playEffect(path, (clip) => {
      this.source?.playOneShot(clip, volume, rate ?? varied(path));
      if (FANFARES.has(path)) this.stepBack(clip.duration);
    });
  }

  playLoopAudio(path: string, loop = true): void {
    this.wantedLoops.add(path);
    this.playEffect(path, (clip) => {
      if (!this.wantedLoops.has(path)) return;
      const source = this.loops.get(path) ?? this.addLoop(path);
      if (!source) return;
      source.stop();
      source.clip = clip;
      source.loop = loop !== false;
      source.play();
    });
  }

  stopLoopAudio(path: string): void {
    this.wantedLoops.delete(path);
    const source = this.loops.get(path);
    this.loops.delete(path);
    source?.stop();
    source?.node.destroy();
  }

  stopAllLoopAudio(): void {
    for (const path of [...this.wantedLoops]) this.stopLoopAudio(path);
  }

  /**
   * Waits for the player's first touch: until then the first start has better things to load. Takes the place of a
   * piece that is still waited for.
   */
  playMusic(path: string): void {
    const waits = Entry.getManager(TimerManager)?.isTimerRunning(this.retryTimer);
    if (isSilent() || waits) this.scheduleToPlayMusic(path, 1);
    else this.startMusic(path);
  }

  /** Plays only if nothing else was wished for, and music is still wanted, when the clip has come. */
  private startMusic(path: string): void {
    if (!this.isMusicOn || !this.source) return;
    this.musicPath = path;
    void this.musicOf(path).then((clip) => {
      const { source } = this;
      if (!clip || !source || this.musicPath !== path || !this.isMusicOn || !this.inFront) return;
      if (source.playing && source.clip === clip) return;
      source.stop();
      source.clip = clip;
      source.loop = true;
      source.play();
    });
  }

  /** The same for all who ask meanwhile; nothing when the piece is not wanted any more. */
  private musicOf(path: string): Promise<AudioClip | undefined> {
    const isWanted = () => this.source !== undefined && this.musicPath === path && this.isMusicOn;
    const coming =
      this.comingMusic.get(path) ??
      retryUntilLoaded(`The music "${path}"`, () => this.clipOf(path), isWanted).finally(() =>
        this.comingMusic.delete(path),
      );
    this.comingMusic.set(path, coming);
    return coming;
  }

  stopMusic(): void {
    if (this.isMusicPlaying) this.source?.stop();
  }

  pauseMusic(): void {
    if (this.isMusicPlaying) this.source?.pause();
  }

  /** From the start of the piece; a pause is not continued. */
  resumeMusic(): void {
    if (!this.source || !this.isMusicOn || !this.musicPath) return;
    this.source.stop();
    this.playMusic(this.musicPath);
  }

  /** Tries until music plays: the player may have it off, or not have touched the page yet. */
  scheduleToPlayMusic(path: string, interval = 0): void {
    const timers = Entry.getManager(TimerManager);
    timers?.cancel(this.retryTimer);
    this.retryTimer = 0;
    if (!path) return;
    this.retryTimer =
      timers?.loopCallUntilWithDelay(
        interval,
        () => {
          if (!isSilent()) this.startMusic(path);
        },
        () => this.isMusicOn && this.isMusicPlaying && this.musicPath === path,
      ) ?? 0;
  }

  /** The music that fits where the player is, and what runs. */
  getCurBGM(): string {
    const cup = Entry.getController('CupController')?.music;
    if (cup) return cup;
    if (liveEventByName('HalloweenController')?.isPlayable) return AudioPath.HALLOWEEN_BGM;
    if (this.isDoubleEgg()) return AudioPath.CHRIS_BACKGROUND;
    if (Entry.getController('ChapterActivityController')?.inActivityRoom()) return AudioPath.LOVER_BGM;
    return AudioPath.BGM;
  }

  /** The festival of Christmas and the new year. */
  isDoubleEgg(): boolean {
    if (liveEventByName('ChristmasController')?.activity?.isOnline()) return true;
    if (!liveEventByName('MidAutumnController')?.activity?.isOnline()) return false;
    const date = new Date((TickManager.timestamp + 8 * 3600) * 1000);
    return date.getUTCMonth() === 0 && date.getUTCDate() <= 9;
  }

  /** The music makes room for so many seconds; the later end counts. */
  private stepBack(seconds: number): void {
    const { source } = this;
    if (!source) return;
    this.clearUntil = Math.max(this.clearUntil, engine.time + seconds);
    engine.tweens.stopAllByTarget(source);
    tween(source)
      .to(BEHIND.leaves, { clipVolume: BEHIND.volume })
      .delay(this.clearUntil - engine.time - BEHIND.leaves)
      .to(BEHIND.returns, { clipVolume: 1 })
      .start();
  }

  private playEffect(path: string, play: (clip: AudioClip) => void): void {
    if (!this.isAudioOn || this.playedThisFrame.has(path) || this.loading.has(path)) return;
    const start = (clip: AudioClip) => {
      if (!this.isAudioOn || this.playedThisFrame.has(path)) return;
      this.playedThisFrame.add(path);
      play(clip);
    };
    const clip = this.clips.get(path);
    if (clip) {
      start(clip);
      return;
    }
    this.loading.add(path);
    void this.clipOf(path)
      .then(start, (error: unknown) => Logger.warn(`The sound "${path}" could not be loaded.`, error))
      .finally(() => this.loading.delete(path));
  }

  private async clipOf(path: string): Promise<AudioClip> {
    const known = this.clips.get(path);
    if (known) return known;
    const assets = Entry.getManager(AssetsManager);
    if (!assets) throw new Error('There is no asset manager yet.');
    const clip = await assets.loadAudioAsync(path);
    this.clips.set(path, clip);
    return clip;
  }

  private addLoop(path: string): AudioSource | undefined {
    if (!this.loopsNode) return undefined;
    const node = new Node(path);
    this.loopsNode.addChild(node);
    const source = node.addComponent(AudioSource);
    this.loops.set(path, source);
    return source;
  }
}

declare module '#framework/Managers' {
  interface Managers {
    AudioManager: AudioManager;
  }
}
