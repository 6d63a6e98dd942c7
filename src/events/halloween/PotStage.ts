import { Skeleton } from '#engine/components/Skeleton';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { SpineExtender } from '#framework/widgets/SpineExtender';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { PINATA_SKINS } from './skins';

const HITS = 4;
/** Seconds after the bang. */
const DROP = 0.1;

/** The pot on its rope. */
export class PotStage {
  /** Told whenever the last of several quick blows has been seen. */
  onRest: (() => void) | undefined;
  private isPlaying = false;

  constructor(private readonly page: BaseView) {}

  get isBusy(): boolean {
    return this.isPlaying;
  }

  /** Another pot hangs there; `index` from 1. */
  show(index: number): void {
    const { pot } = this;
    if (!pot) return;
    pot.skin = PINATA_SKINS[index - 1] ?? PINATA_SKINS[0];
    pot.onEvent = (event) => this.hear(event);
    this.rest();
  }

  /** Quick blows begin in the middle, where the stick meets the pot. */
  hit(): void {
    const { pot } = this;
    const blow = `Hit${1 + Math.floor(Math.random() * HITS)}`;
    if (this.isPlaying) this.page.getComponentWithName('spine', SpineExtender)?.playAnimationFromEvent(blow, 'Hit');
    else pot?.setAnimation(blow);
    this.isPlaying = true;
    if (pot) pot.onComplete = () => this.onHitSeen();
  }

  /** Ends when all sweets have fallen. */
  async explode(): Promise<void> {
    const { pot } = this;
    if (pot) pot.onComplete = undefined;
    this.isPlaying = false;
    await pot?.play('Explode');
  }

  /** The page goes: nobody waits any longer for a figure that stands still behind it. */
  leave(): void {
    this.pot?.clearTrack();
  }

  private get pot(): Skeleton | undefined {
    return this.page.getComponentWithName('spine', Skeleton);
  }

  private onHitSeen(): void {
    if (!this.isPlaying) return;
    this.rest();
    this.onRest?.();
  }

  private rest(): void {
    this.isPlaying = false;
    if (this.pot) this.pot.onComplete = undefined;
    this.pot?.setAnimation('Idle', true);
  }

  private hear(event: string): void {
    if (event === 'Hit') {
      playSound(AudioPath.HIT_PUMPKIN);
      PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    }
    if (event !== 'Play') return;
    playSound(AudioPath.HALLOWEEN_EXPLODE);
    this.page.delayCall(DROP, () => playSound(AudioPath.PUMPKIN_DROP));
  }
}
