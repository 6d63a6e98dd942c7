/*
 * Plays the animations and sounds of the pig page: the entrance, the change of size, the hits and
 * the words for the multiplier. It keeps no state except the page and looks up its nodes by name
 * at each use, so a missing node only skips its own part. `enter` and `resize` return immediately.
 * `grow` and `hit` return promises, so a caller can wait for the animation before the next step.
 */
import { cheerOnce } from '#common/cheerOnce';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { AudioManager } from '#framework/sound/AudioManager';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';

/**
 * In the order of the hits. The length also decides which hit breaks the pig, so another sound
 * here would also move the breaking hit.
 */
const HIT_SOUNDS = [AudioPath.GOLDENPIG_CRACK_TAP_1, AudioPath.GOLDENPIG_CRACK_TAP_2, AudioPath.GOLDENPIG_CRACK_TAP_3];

/** The golden pig and the character next to it. */
export class PigStage {
  constructor(private readonly page: BaseView) {}

  enter(size: number): void {
    this.resize(size);
    playSound(AudioPath.GOLDENPIG_JUMP_OUT);
    this.pig?.setAnimation('Appear');
    this.pig?.addAnimation('Normal1_Idle', true);
  }

  resize(size: number): void {
    const { body } = this;
    if (!body) return;
    // A tween from `grow` that is still running would overwrite the scale that is set here.
    engine.tweens.stopAllByTarget(body);
    body.scale = size;
  }

  async grow(size: number): Promise<void> {
    this.flash('light_back', 'light2');
    this.flash('light_front', 'light1');
    this.cheer();
    // Overshoots, then settles: with a size of 1, the scale goes to 1.1 and back to 1 in half a
    // second.
    if (this.body)
      await tween(this.body)
        .to(0.3, { scale: size + 0.1 })
        .to(0.2, { scale: size })
        .finished();
  }

  /** Plays a hit on the pig. `blow` is the number of the hit, from 1 to 3. The third hit breaks the pig. */
  async hit(blow: number): Promise<void> {
    // `blow` starts at 1, so hit 2 takes index 1. A number outside the list falls back to the
    // first sound.
    playSound(HIT_SOUNDS[blow - 1] ?? HIT_SOUNDS[0] ?? '');
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    if (blow === HIT_SOUNDS.length) this.cheer();
    if (blow < HIT_SOUNDS.length) await this.pig?.playInto(`Hit${blow}`, `Hit${blow}_Idle`);
    else await Promise.all([this.pig?.play(`Hit${blow}`), this.showMultiple()]);
  }

  private async showMultiple(): Promise<void> {
    const words = this.page.getNodeWithName('won_multiple');
    if (!words) return;
    this.flash('light_back', 'light2');
    playSound(AudioPath.PB_LEVEL_SHOW);
    words.active = true;
    words.scale = 0;
    // Takes 0.25 + 0.45 + 1.1 = 1.8 seconds. `hit` waits for this on the last hit, even if the
    // pig's own animation is shorter.
    await tween(words).delay(0.25).to(0.45, { scale: 1 }, { easing: 'backOut' }).delay(1.1).finished();
    words.active = false;
  }

  /** Starts or stops the sound that repeats while the pig can be hit. */
  playCrackSound(isCracked: boolean): void {
    const audio = Entry.getManager(AudioManager);
    if (isCracked) audio?.playLoopAudio(AudioPath.GOLDENPIG_CRACK_LOOP);
    else audio?.stopLoopAudio(AudioPath.GOLDENPIG_CRACK_LOOP);
  }

  private get body(): Node | undefined {
    return this.page.getNodeWithName('pig_size');
  }

  private get pig(): Skeleton | undefined {
    return this.page.getComponentWithName('pig', Skeleton);
  }

  private cheer(): void {
    cheerOnce(this.page.getComponentWithName('friend', Skeleton));
  }

  private flash(name: string, animation: string): void {
    const node = this.page.getNodeWithName(name);
    if (!node) return;
    node.active = true;
    void node
      .getComponent(Skeleton)
      ?.play(animation)
      .then((end) => {
        // With any other result the node stays active. This matters for 'light_back', which both
        // `grow` and `showMultiple` use.
        if (end === 'finished') node.active = false;
      });
  }
}
