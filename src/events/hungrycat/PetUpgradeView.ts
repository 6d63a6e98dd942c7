/*
 * Plays a short animation for a new level and then closes its own view. `onOpen` fills in the
 * level and shrinks the light and the badge, so that they do not stand at full size before the
 * open animation has ended. After that both grow, and `showLetters` brings in the letters one by
 * one and hides the view about 1.1 seconds after the growth began.
 */
import { Opacity } from '#engine/components/Opacity';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { CostumedCat } from './CostumedCat';

const FRAME_SECONDS = 1 / 30;
const LETTERS = ['text1', 'text2', 'text3', 'text4'] as const;
const LIGHT_SCALE = 2;

@registerClass('PetUpgradeView')
export class PetUpgradeView extends BaseView<'remote/-pet/-passcard/upgrade/pet_upgrade_view'> {
  override onInit(): void {
    CostumedCat.createFor(this);
  }

  override onOpen({ level }: { readonly level: number }): void {
    this.setText('level$Label', level);
    for (const name of ['light', 'upgrade_bg'] as const) {
      const node = this.getNodeWithName(name);
      if (node) node.scale = 0.3;
    }
  }

  override onOpenAnimationComplete(): void {
    playSound(AudioPath.PB_LEVEL_SHOW);
    const [light, badge] = [this.getNodeWithName('light'), this.getNodeWithName('upgrade_bg')];
    if (light) {
      scaleIn(light, 0.3 * LIGHT_SCALE, 1.07 * LIGHT_SCALE, LIGHT_SCALE);
      tween(light)
        .delay(0.3 + 4 * FRAME_SECONDS)
        .sequence(tween(light).by(5, { angle: -180 }).repeatForever())
        .start();
    }
    if (badge) scaleIn(badge, 0.3, 1.2, 1);
    // Waits until `scaleIn` is done: 0.3 seconds of growth plus 4 frames of settling, about 0.43
    // seconds. The rotation of the light waits for the same sum, so the three places must change
    // together.
    this.delayCall(0.3 + 4 * FRAME_SECONDS, () => this.showLetters());
  }

  private showLetters(): void {
    LETTERS.forEach((name, i) => {
      const letter = this.getNodeWithName(name);
      const opacity = letter?.getComponent(Opacity);
      if (!letter || !opacity) return;
      const start = 2 * i * FRAME_SECONDS;
      tween(letter)
        .delay(start)
        .to(5 * FRAME_SECONDS, { scale: 1.1 })
        .to(4 * FRAME_SECONDS, { scale: 0.97 })
        .to(4 * FRAME_SECONDS, { scale: 1 })
        .start();
      tween(opacity)
        .delay(start)
        .to(5 * FRAME_SECONDS, { opacity: 255 })
        .start();
    });
    // The last letter starts at frame 6 and needs 5 + 4 + 4 frames, so it settles at frame 19. The
    // view closes one frame later.
    this.delayCall(20 * FRAME_SECONDS, () => this.viewController?.hideView());
  }
}

const scaleIn = (node: Node, from: number, over: number, scale: number) =>
  tween(node)
    .set({ scale: from })
    .to(0.3, { scale: over }, { easing: 'sineOut' })
    .to(4 * FRAME_SECONDS, { scale }, { easing: 'sineInOut' })
    .start();
