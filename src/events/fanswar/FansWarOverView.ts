/*
 * Shows how the player did in a complete round, with a crown and one of several texts for a win.
 * The view only reads the round: its controller settles it after the window has disappeared, so
 * the final scores and the lead are still in place while it is open.
 */
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { i18nManager } from '#framework/texts/i18nManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { playCharacter, showCharacter } from './showCharacter';

/**
 * Labels for a win are numbered from 1, and one is drawn at random. A new text needs the next
 * number and a higher count here.
 */
const WIN_TEXT_COUNT = 12;

@registerClass('FansWarOverView')
export class FansWarOverView extends BaseView<'remote/-activity/-fanswar/over/prefab/fans_war_over_view'> {
  override onInit(): void {
    const { record, round, isAhead = false } = this.rules ?? {};
    const fans = String(record?.curRoundPlayerScore ?? 0);
    const key = isAhead
      ? `superstar_end_text_${GameUtils.randomInt(1, WIN_TEXT_COUNT + 1)}`
      : 'superstar_end_text_lose';
    this.setText('label', i18nManager.getLabel(key, [fans, String(round?.rewardFans ?? 0)]));
    this.setNodeActive('crown', isAhead);
    this.setNodeActive('glow', isAhead);
    showCharacter(this.getNodeWithName('star'), record?.characterIndex ?? 0);
    this.addClickEventListenerByName('go_btn', () => this.viewController?.hideView());
  }

  override onOpen(): void {
    playSound(AudioPath.STAR_WIN);
  }

  override onOpenAnimationComplete(): void {
    // Waits for the opening animation, so the character's movement isn't hidden by it.
    playCharacter(this.getNodeWithName('star'), this.rules?.isAhead ? 'win' : 'lose');
  }

  private get rules() {
    return Entry.getController('FansWarController');
  }
}
