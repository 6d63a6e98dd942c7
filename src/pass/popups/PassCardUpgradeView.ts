/*
 * Shows the reached level with a sound and hides itself after `VISIBLE_SECONDS`, which also lets
 * the promise of `showViewWithLevel` resolve, so that its caller can go on.
 */
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';

const VISIBLE_SECONDS = 1.8;

@registerClass('PassCardUpgradeView')
export class PassCardUpgradeView extends BaseView<'remote/-passcard/passunlock/pass_card_upgrade_view'> {
  override onOpen(level: number): void {
    this.setText('level', level);
    playSound(AudioPath.PB_LEVEL_SHOW);
    this.delayCall(VISIBLE_SECONDS, () => this.viewController?.hideView());
  }
}
