/*
 * Shows one of two pictures with the matching text, and starts a match from a button. Opening it
 * without options counts as the normal case, not as a failed match.
 */
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { LoadingManager } from '#framework/views/LoadingManager';
import { JoinSource } from './FireflyMatchController';

/** The window in which the player can start a match. `isFail` is true if the last match gave no reward. */
@registerClass('FireflyEndView')
export class FireflyEndView extends BaseView<'remote/-firefly/endview/firefly_end_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('begin_btn', () => void this.begin());
  }

  override onOpen(options?: { readonly isFail: boolean }): void {
    const picture = this.getComponentWithName('introducation', Sprite);
    const frame = this.getSpriteFrameWithName(options?.isFail ? 'end_failed' : 'end_normal');
    if (picture && frame) picture.spriteFrame = frame;
    this.setText('words', i18nManager.getLabel(options?.isFail ? 'firefly_next_team' : 'firefly_how_to_win'));
  }

  private async begin(): Promise<void> {
    const spinner = LoadingManager.instance?.showLoading();
    // The window stays open until `matchBegin()` is done, and then closes without looking at a
    // result. `JoinSource.Window` tells this start apart from the one in `FireflyEntrance`, which
    // passes `JoinSource.Cell`.
    await Entry.getController('FireflyMatchController')?.matchBegin(JoinSource.Window);
    LoadingManager.instance?.hideLoading(spinner);
    this.getViewController()?.hideView();
  }
}
