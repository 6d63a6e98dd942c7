import type { AudioClip } from '#engine/assets/assets';
import { AudioSource } from '#engine/components/AudioSource';
import { engine } from '#engine/Engine';
import { clamp } from '#engine/math';
import { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AssetsManager } from '../assets/AssetsManager';
import { retryUntilLoaded } from '../assets/retryUntilLoaded';
import { BaseManager } from '../classes/BaseManager';
import { liveEventByName } from '../classes/liveEventByName';
import { registerClass } from '../classes/registry';
import { SettingAudioPrefKey, SettingMusicPrefKey } from '../constants/FrameworkDefine';
import { Entry } from '../Entry';
import { AudioPath, FANFARES } from '../generated/AudioPath';
import { Logger } from '../host/Logger';
import { PrefUtils } from '../host/PrefUtils';
import { GameDate } from '../time/GameDate';
import { TickManager } from '../time/TickManager';
import { TimerManager } from '../time/TimerManager';
import { pitch } from './pitch';

/** Sounds that play very often: those of buttons, producers and merges. Their pitch varies a little. */
const FREQUENT_SOUNDS = new Set<string>(
  Object.entries(AudioPath).flatMap(([name, path]) => (/^SFX_(BUTTONPRESS|BASKET|COLLECTITEM)/.test(name) ? path : [])),
);
/** Largest change of pitch up or down, in hundredths of a semitone. */
const PITCH_VARIATION_CENTS = 18;
/** Volume of the music while a fanfare plays, from 0 to 1, and the seconds to lower and to raise it. */
const LOWERED_MUSIC = { volume: 0.5, fadeOutSeconds: 0.15, fadeInSeconds: 0.9 } as const;

const getVariedRate = (path: string): number =>
  FREQUENT_SOUNDS.has(path) ? pitch(((Math.random() * 2 - 1) * PITCH_VARIATION_CENTS) / 100) : 1;

const isSoundLocked = (): boolean => engine.host.sound?.unlocked === false;

/** Plays music and sound effects. Loaded sounds stay in memory. */
@registerClass('AudioManager')
export class AudioManager extends BaseManager {
  private source: AudioSource | undefined;
  private loopsNode: Node | undefined;
  private readonly loops = new Map<string, AudioSource>();
  /** Paths of loops that were started and not stopped. Their sounds may still be loading. */
  private readonly activeLoops = new Set<string>();
  private readonly clips = new Map<string, AudioClip>();
  private readonly loading = new Set<string>();
  private readonly loadingMusic = new Map<string, Promise<AudioClip | undefined>>();
  private readonly playedThisFrame = new Set<string>();
  private musicPath = '';
  private retryTimer = 0;
  /** Fanfares keep the music quiet until `engine.time` reaches this value. */
  private musicLoweredUntil = 0;
  private isInForeground = true;
  private isMusicPaused = false;

  override onDestroy(): void {
    for (const path of this.clips.keys()) Entry.getManager(AssetsManager)?.releaseAsset(path, 'audio');
    this.clips.clear();
    this.source = undefined;
    this.stopAllLoopAudio();
  }

  /** Loads some common sounds in advance, so that they can play without a delay. */
  override onGameStart(): void {
    this.prepare(AudioPath.SFX_BUTTONPRESS, AudioPath.POPUP_SHOW, AudioPath.SFX_TISHI);
  }

  /** Loads sounds in advance, so that they can play without a delay. */
  prepare(...paths: readonly string[]): void {
    for (const path of paths) {
      this.loadClip(path).catch((error: unknown) =>
        Logger.warn(`The sound "${path}" could not be loaded in advance.`, error),
      );
    }
  }

  override onUpdate(): void {
    this.playedThisFrame.clear();
  }

  override onAppEnterBackground(): void {
    this.isInForeground = false;
    this.stopMusic();
    this.setLoopsActive(false);
  }

  override onAppEnterForeground(): void {
    this.isInForeground = true;
    this.restartMusic();
  }

  /** Uses `node` to play all sounds. It must exist as long as the game. */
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

  /**
   * Plays a sound effect once. `rate` changes the pitch (see `pitch`). By default, the pitch of sounds that play very
   * often varies a little.
   */
  playAudio(path: string, volume = 1, rate?: number): void {
    this.playEffect(path, (clip) => {
      this.source?.playOneShot(clip, volume, rate ?? getVariedRate(path));
      if (FANFARES.has(path)) this.lowerMusic(clip.duration);
    });
  }

  playLoopAudio(path: string, loop = true): void {
    this.activeLoops.add(path);
    this.playEffect(path, (clip) => {
      if (!this.activeLoops.has(path)) return;
      const source = this.loops.get(path) ?? this.addLoop(path);
      if (!source) return;
      source.stop();
      source.clip = clip;
      source.loop = loop !== false;
      source.play();
    });
  }

  stopLoopAudio(path: string): void {
    this.activeLoops.delete(path);
    const source = this.loops.get(path);
    this.loops.delete(path);
    source?.stop();
    source?.node.destroy();
  }

  stopAllLoopAudio(): void {
    for (const path of [...this.activeLoops]) this.stopLoopAudio(path);
  }

  /**
   * Plays music in a loop and replaces the previous piece. Browsers allow no sound before the player's first touch, so
   * the music may start later.
   */
  playMusic(path: string): void {
    const isWaiting = Entry.getManager(TimerManager)?.isTimerRunning(this.retryTimer);
    if (isSoundLocked() || isWaiting) this.scheduleToPlayMusic(path, 1);
    else this.startMusic(path);
  }

  /** Loads the music, then plays it. Does not play it if other music was requested in the meantime. */
  private startMusic(path: string): void {
    if (!this.isMusicOn || !this.source) return;
    this.musicPath = path;
    void this.loadMusic(path).then((clip) => {
      const { source } = this;
      if (!clip || !source || this.musicPath !== path || !this.isMusicOn || this.isSilent) return;
      if (source.playing && source.clip === clip) return;
      source.stop();
      source.clip = clip;
      source.loop = true;
      source.play();
    });
  }

  /**
   * Loads a piece of music. Repeats failed attempts while the piece is still needed. Several calls for one piece share
   * the same download.
   */
  private loadMusic(path: string): Promise<AudioClip | undefined> {
    const isWanted = () => this.source !== undefined && this.musicPath === path && this.isMusicOn;
    const pendingLoad =
      this.loadingMusic.get(path) ??
      retryUntilLoaded(`The music "${path}"`, () => this.loadClip(path), isWanted).finally(() =>
        this.loadingMusic.delete(path),
      );
    this.loadingMusic.set(path, pendingLoad);
    return pendingLoad;
  }

  stopMusic(): void {
    if (this.isMusicPlaying) this.source?.stop();
  }

  /** Pauses the music and all loops until `resumeMusic` is called, even if the player leaves the app and returns. */
  pauseMusic(): void {
    this.isMusicPaused = true;
    if (this.isMusicPlaying) this.source?.pause();
    this.setLoopsActive(false);
  }

  /** Plays the current piece from its beginning, even after `pauseMusic`. */
  resumeMusic(): void {
    this.isMusicPaused = false;
    this.restartMusic();
  }

  private get isSilent(): boolean {
    return !this.isInForeground || this.isMusicPaused;
  }

  private setLoopsActive(active: boolean): void {
    if (this.loopsNode) this.loopsNode.active = active;
  }

  private restartMusic(): void {
    if (this.isSilent) return;
    this.setLoopsActive(true);
    if (!this.source || !this.isMusicOn || !this.musicPath) return;
    this.source.stop();
    this.playMusic(this.musicPath);
  }

  /**
   * Tries to play the music every `interval` seconds until it plays. For example, browsers allow no sound before the
   * player's first touch.
   */
  scheduleToPlayMusic(path: string, interval = 0): void {
    const timers = Entry.getManager(TimerManager);
    timers?.cancel(this.retryTimer);
    this.retryTimer = 0;
    if (!path) return;
    this.retryTimer =
      timers?.loopCallUntilWithDelay(
        interval,
        () => {
          if (!isSoundLocked()) this.startMusic(path);
        },
        () => this.isMusicOn && this.isMusicPlaying && this.musicPath === path,
      ) ?? 0;
  }

  /** Returns the path of the music for the current cup, event or room. */
  getCurBGM(): string {
    const cup = Entry.getController('CupController')?.music;
    if (cup) return cup;
    if (liveEventByName('HalloweenController')?.isPlayable) return AudioPath.HALLOWEEN_BGM;
    if (this.isDoubleEgg()) return AudioPath.CHRIS_BACKGROUND;
    if (Entry.getController('ChapterActivityController')?.inActivityRoom()) return AudioPath.LOVER_BGM;
    return AudioPath.BGM;
  }

  /** True during the Christmas event, and from 1 to 9 January while the event of `MidAutumnController` is online. */
  isDoubleEgg(): boolean {
    if (liveEventByName('ChristmasController')?.activity?.isOnline()) return true;
    if (!liveEventByName('MidAutumnController')?.activity?.isOnline()) return false;
    const { month, day } = new GameDate(TickManager.timestamp);
    return month === 0 && day <= 9;
  }

  /** Lowers the music for `seconds`. If fanfares overlap, it stays low until the last one has ended. */
  private lowerMusic(seconds: number): void {
    const { source } = this;
    if (!source) return;
    this.musicLoweredUntil = Math.max(this.musicLoweredUntil, engine.time + seconds);
    engine.tweens.stopAllByTarget(source);
    tween(source)
      .to(LOWERED_MUSIC.fadeOutSeconds, { clipVolume: LOWERED_MUSIC.volume })
      .delay(this.musicLoweredUntil - engine.time - LOWERED_MUSIC.fadeOutSeconds)
      .to(LOWERED_MUSIC.fadeInSeconds, { clipVolume: 1 })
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
    void this.loadClip(path)
      .then(start, (error: unknown) => Logger.warn(`The sound "${path}" could not be loaded.`, error))
      .finally(() => this.loading.delete(path));
  }

  private async loadClip(path: string): Promise<AudioClip> {
    const known = this.clips.get(path);
    if (known) return known;
    const assets = Entry.getManager(AssetsManager);
    if (!assets) throw new Error('The sound cannot be loaded, because there is no asset manager yet.');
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
