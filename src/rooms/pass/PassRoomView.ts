/*
 * Plays the celebration effects and lets callers wait for the player. The controller opens the
 * view, awaits one of the animation methods and then, for a finished room, one of the wait
 * methods. Opening resets the parts, and each method activates what it needs. The wait methods
 * share one stored resolver, which the pass button, closing and destruction all call, so a waiting
 * caller also continues when the view goes away.
 */
import type { SpineData } from '#engine/assets/assets';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { PlatformManager } from '#platform/PlatformManager';
import { JOY_ANIMATION } from '../parts/RoomObjectThink';
import type { PassRoomViewController } from './PassRoomViewController';

/**
 * Names of nodes that carry a skeleton. The type of `play` is derived from this list, so a new
 * effect must be added here, which also makes `clear` hide it.
 */
const SKELETONS = ['cat', 'banner', 'brush', 'ribbon', 'fireworks'] as const;
const ALL_PARTS = [...SKELETONS, 'go_btn', 'pass_btn', 'share_btn', 'room_title'] as const;
/**
 * On the scale from 0 to 255, so the background is about half dark.
 */
const MASK_OPACITY = 125;

type Sound = (typeof AudioPath)[keyof typeof AudioPath];

/**
 * The celebration in front of a room: banner, fireworks and a happy character. It can also show a title that a brush
 * paints.
 */
@registerClass('PassRoomView')
export class PassRoomView extends BaseView {
  /**
   * Resolver of the promise that a caller is waiting for, or undefined if nobody waits.
   */
  private onPass: (() => void) | undefined;

  override viewPrefabDirectory(): string {
    return 'gameassets/room';
  }

  override onInit(): void {
    this.setNodeActive('award_bubble', false);
    this.addClickEventListenerByName('pass_btn', () => this.pass());
    this.addClickEventListenerByName('go_btn', () => this.controller.hideView());
    this.addClickEventListenerByName('share_btn', () => this.controller.shareCurrentRoom());
  }

  override onOpen(): void {
    // Hides what an earlier celebration left active. The mask is not among these parts and `pass`
    // turns it off, so it is switched on separately.
    this.clear();
    this.setNodeActive('mask', true);
  }

  override onClose(): void {
    this.resolvePass();
  }

  override onDestroy(): void {
    this.resolvePass();
  }

  /**
   * Only the banner and the short delay hold up the sequence. The promise resolves while the cat,
   * the character and the looping fireworks are still playing, so the buttons can appear over
   * them.
   */
  async playCongratulationAnimation(banner: 'ChapterCompleted' | 'WellDone', hero?: SpineData): Promise<void> {
    sound(AudioPath.EPISODE_FIREWORK_HAPPY);
    void this.play('ribbon', 'an');
    sound(AudioPath.EPISODE_DONE);
    await this.play('banner', banner);
    void this.play('fireworks', 'animation', true);
    await delayPromise(0.67);
    sound(AudioPath.EPISODE_COMPLETED_CAT);
    void this.play('cat', 'animation');
    this.showHero(hero);
    // `play` runs up to its first await at once, so the cat's animation has already started here
    // and "idle" is queued behind it.
    this.getComponentWithName('cat', Skeleton)?.addAnimation('idle', true);
  }

  /** Shows the button to the next room. Resolves when the player taps it, or when the view closes. */
  waitForPass(): Promise<void> {
    // The player may have closed the view during the animation before this. Nothing would then
    // resolve a new promise, so the caller continues immediately.
    if (!this.isActive()) return Promise.resolve();
    for (const name of ['pass_btn', 'share_btn']) this.popIn(name);
    // Must follow `popIn`, which activates the node. In the opposite order the share button would
    // appear even where sharing is disabled.
    this.setNodeActive('share_btn', PlatformManager.instance.platform?.enableShare() ?? false);
    this.updateShareRewardVisible();
    return this.waitForButton();
  }

  /** Shows the button that closes the view. Resolves when the view closes. */
  waitForOK(): Promise<void> {
    if (!this.isActive()) return Promise.resolve();
    this.showOKButton();
    return this.waitForButton();
  }

  async playBrushAnimation(i18nKey: string): Promise<void> {
    // A previous `pass` may have turned the mask off while the view stayed open.
    this.setNodeActive('mask', true);
    const title = this.getComponentWithName('room_title', i18nLabel);
    if (title) title.string = i18nKey;
    sound(AudioPath.TARGET_SHOW);
    const opacity = this.getComponentWithName('room_title', Opacity);
    this.setNodeActive('room_title', true);
    if (opacity) {
      // A fade left over from an earlier title would otherwise keep changing the opacity of the
      // new one.
      engine.tweens.stopAllByTarget(opacity);
      opacity.opacity = 0;
      // The title is fully visible after 0.7 seconds, stays until 2.2 and is gone at 2.4. The
      // method itself waits for the brush, not for this fade.
      tween(opacity).delay(0.55).to(0.15, { opacity: 255 }).delay(1.5).to(0.2, { opacity: 0 }).start();
    }
    await this.play('brush', 'shuaqi');
  }

  async playFailureAnimation(): Promise<void> {
    sound(AudioPath.ANSWER_WRONG);
    const brush = this.getComponentWithName('brush', Skeleton);
    if (brush) brush.skin = 'en';
    await this.play('brush', 'fail');
  }

  showOKButton(): void {
    this.popIn('go_btn');
    this.setNodeActive('pass_btn', false);
    this.setNodeActive('share_btn', false);
  }

  /**
   * Takes 0 to 255, so the controller multiplies its fraction by 255. Call it after the view has
   * opened, because `clear` restores the default.
   */
  setMaskOpacity(opacity: number): void {
    const shade = this.getComponentWithName('mask', Opacity);
    if (shade) shade.opacity = opacity;
  }

  get shareButtonPosition(): Point | undefined {
    return this.getNodeWithName('share_btn')?.worldPosition;
  }

  hideShareReward(): void {
    this.setNodeActive('award_bubble', false);
  }

  /** Animates a character that jumps into the picture from below. */
  private showHero(hero: SpineData | undefined): void {
    const figure = this.getComponentWithName('hero', Skeleton);
    if (!figure) return;
    // Without data for the character, the figure keeps what it already has.
    if (hero) figure.data = hero;
    figure.setAnimation(JOY_ANIMATION, true);
    const { node } = figure;
    node.y = -520;
    // Rises from 520 below its place to 46 above it, then settles at 0, in 0.46 seconds
    // altogether.
    tween(node).to(0.3, { y: 46 }, { easing: 'quadOut' }).to(0.16, { y: 0 }, { easing: 'quadIn' }).start();
  }

  private get controller(): PassRoomViewController {
    return this.viewController as PassRoomViewController;
  }

  private updateShareRewardVisible(): void {
    if (!PlatformManager.instance.platform?.enablePassRoomShareReward()) return;
    const { hasGotShareReward, shareRewardNumber } = this.controller;
    // The bubble needs a reward that is both unclaimed and above 0. It is not in ALL_PARTS, so
    // `clear` does not touch it.
    this.setNodeActive('award_bubble', !hasGotShareReward && shareRewardNumber > 0);
    this.setText('power_value', shareRewardNumber);
  }

  /**
   * There is room for one resolver, so only one wait may be pending at a time.
   */
  private waitForButton(): Promise<void> {
    return new Promise((passed) => {
      this.onPass = passed;
    });
  }

  /**
   * Empties the screen without closing the view, unlike "go_btn", whose waiting caller is resolved
   * through `onClose`.
   */
  private pass(): void {
    this.setNodeActive('mask', false);
    this.clear();
    this.resolvePass();
  }

  private resolvePass(): void {
    const { onPass } = this;
    // Cleared before the call, so that closing and then destroying the view resolves a wait only
    // once.
    this.onPass = undefined;
    onPass?.();
  }

  private clear(): void {
    for (const name of ALL_PARTS) this.setNodeActive(name, false);
    this.setMaskOpacity(MASK_OPACITY);
  }

  private async play(name: (typeof SKELETONS)[number], animation: string, loop = false): Promise<void> {
    this.setNodeActive(name, true);
    // If the node has no skeleton, this resolves immediately and the celebration goes on without
    // that effect.
    await this.getComponentWithName(name, Skeleton)?.play(animation, loop);
  }

  private popIn(name: string): void {
    const node = this.getNodeWithName(name);
    if (!node) return;
    node.active = true;
    node.scale = 0.6;
    // The easing overshoots the full size slightly before it settles.
    tween(node).to(0.26, { scaleX: 1, scaleY: 1 }, { easing: 'backOut' }).start();
  }
}

const sound = (path: Sound): void => playSound(path);
