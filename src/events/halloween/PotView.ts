import { Skeleton } from '#engine/components/Skeleton';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { SpineExtender } from '#framework/widgets/SpineExtender';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { PINATA_SKINS } from './skins';

const HIT_ANIMATION_COUNT = 4;
/** Delay between the two sounds of the explosion. */
const DROP_DELAY_SECONDS = 0.1;

/** Plays the animations of the pot. */
export class PotView {
  /** Called when all hit animations have ended. */
  onHitsShown: (() => void) | undefined;
  private isPlaying = false;

  constructor(private readonly page: BaseView) {}

  get isBusy(): boolean {
    return this.isPlaying;
  }

  /** Shows a pot in its idle state. `index` is the number of its picture, from 1. */
  show(index: number): void {
    const { pot } = this;
    if (!pot) return;
    pot.skin = PINATA_SKINS[index - 1] ?? PINATA_SKINS[0];
    pot.onEvent = (event) => this.onAnimationEvent(event);
    this.playIdle();
  }

  /**
   * Plays a random hit animation. If the previous hit animation is still playing, the new one starts at the moment of
   * the hit (its event "Hit").
   */
  hit(): void {
    const { pot } = this;
    const hitAnimation = `Hit${1 + Math.floor(Math.random() * HIT_ANIMATION_COUNT)}`;
    if (this.isPlaying)
      this.page.getComponentWithName('spine', SpineExtender)?.playAnimationFromEvent(hitAnimation, 'Hit');
    else pot?.setAnimation(hitAnimation);
    this.isPlaying = true;
    if (pot) pot.onComplete = () => this.onHitSeen();
  }

  /** Plays the explosion. Resolves when the animation has ended. */
  async explode(): Promise<void> {
    const { pot } = this;
    if (pot) pot.onComplete = undefined;
    this.isPlaying = false;
    await pot?.play('Explode');
  }

  /** Ends the running animation. This also resolves `explode()`. */
  stopAnimation(): void {
    this.pot?.clearTrack();
  }

  private get pot(): Skeleton | undefined {
    return this.page.getComponentWithName('spine', Skeleton);
  }

  private onHitSeen(): void {
    if (!this.isPlaying) return;
    this.playIdle();
    this.onHitsShown?.();
  }

  private playIdle(): void {
    this.isPlaying = false;
    if (this.pot) this.pot.onComplete = undefined;
    this.pot?.setAnimation('Idle', true);
  }

  private onAnimationEvent(event: string): void {
    if (event === 'Hit') {
      playSound(AudioPath.HIT_PUMPKIN);
      PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    }
    if (event !== 'Play') return;
    playSound(AudioPath.HALLOWEEN_EXPLODE);
    this.page.delayCall(DROP_DELAY_SECONDS, () => playSound(AudioPath.PUMPKIN_DROP));
  }
}
