/*
 * Takes a code from the text field, has the controller redeem it, and then clears the field. The
 * button and the Entered event of the field both lead to `redeem`, which lets one request run at a
 * time. If a code isn't granted, the controller calls back into `showErrorPrompt` before its
 * promise resolves.
 */
import { TextInput, TextInputEvent } from '#engine/components/TextInput';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import type { ExchangeCodeViewController } from './ExchangeCodeViewController';

/** Window in which players enter gift codes. It stays open for further codes. */
@registerClass('ExchangeCodeView')
export class ExchangeCodeView extends BaseView<'gameassets/-views/exchangeCD/exchange_code_view'> {
  private isRedeeming = false;

  override onInit(): void {
    this.addClickEventListenerByName('reward_btn', () => void this.redeem());
    this.getNodeWithName('editbox')?.on(TextInputEvent.Entered, () => void this.redeem());
  }

  override onOpen(): void {
    this.setNodeActive('prompt_bg', false);
  }

  /** Shows why a code was refused. `code` is the error code, or undefined if there was no response. */
  showErrorPrompt(code?: number): void {
    const prompt = this.getNodeWithName('prompt_bg');
    const label = this.getComponentWithName('text', i18nLabel);
    if (!prompt || !label) return;
    const rules = this.viewController as ExchangeCodeViewController;
    // No code gives 'UI_wlyc'. A code without an entry in the controller's table gives
    // 'cdkey_failed'.
    label.i18nKey = code === undefined ? 'UI_wlyc' : (rules.getErrorCodePromptKey(code) ?? 'cdkey_failed');
    // An earlier prompt may still be moving. Its last step would hide the new prompt too early.
    engine.tweens.stopAllByTarget(prompt);
    playSound(AudioPath.SFX_TISHI);
    prompt.active = true;
    prompt.position = { x: 0, y: -60 };
    prompt.scale = 0.4;
    // Pops up within 0.15 seconds, rests for 0.5, and rises from y -60 to 0 in another 0.5, so it
    // is gone after about 1.15 seconds.
    tween(prompt)
      .to(0.05, { scale: 1.1 })
      .to(0.05, { scale: 0.95 })
      .to(0.05, { scale: 1 })
      .delay(0.5)
      .to(0.5, { y: 0 }, { easing: 'sineOut' })
      .set({ active: false })
      .start();
  }

  private async redeem(): Promise<void> {
    const input = this.getComponentWithName('editbox', TextInput);
    const code = input?.text ?? '';
    if (!input || !code) {
      Logger.info('Please input valid code!');
      return;
    }
    // Drops a second tap or Entered event while a request runs, so that the same code isn't sent
    // twice.
    if (this.isRedeeming) return;
    this.isRedeeming = true;
    try {
      // The result is ignored, so the field is cleared after a refused code too.
      await (this.viewController as ExchangeCodeViewController).requestCdKeyReward(code);
    } finally {
      // In `finally`, because the window would ignore all further codes if an error left this flag
      // set.
      this.isRedeeming = false;
      // Keeps the text if the player has changed it during the request.
      if (input.isValid && input.text === code) input.text = '';
    }
  }
}
