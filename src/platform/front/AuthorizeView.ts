/*
 * Runs a login inside a window and reports the outcome once through a callback. When the opening
 * animation ends, the platform logs in with the button, and the view controller then confirms the
 * result at the game server. Success, an error, the close button and any other closing of the
 * window all end in `complete`, where the first one wins.
 */
import { registerClass } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { PlatformManager } from '../PlatformManager';
import type { AuthorizeViewController } from './AuthorizeViewController';

export type AuthorizeCallback = (success: boolean, reason?: unknown) => void;

/** Asks the player to agree to a login. The runtime may place its own button above `ok_btn`. */
@registerClass('AuthorizeView')
export class AuthorizeView extends BaseView {
  /**
   * Set while a result is still owed. undefined means that it has been reported.
   */
  private callback: AuthorizeCallback | undefined;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/authorize';
  }

  override onInit(): void {
    this.setText('text', i18nManager.getLabel('UI_wechat_need_authorize'));
    this.setText('label', i18nManager.getLabel('UI_wechat_authorize'));
    this.addClickEventListenerByName('close', () => this.complete(false, 'User close authorize view.'));
  }

  override onOpen(callback: AuthorizeCallback): void {
    this.callback = callback;
  }

  override onOpenAnimationComplete(): void {
    // Starts only now, when the button has stopped moving, since the runtime may lay its own
    // button over it.
    void this.authorize();
  }

  override onClose(): void {
    PlatformManager.instance.platform?.cleanLogin();
    // Has an effect only if the window closes before a result, so the waiting caller still gets an
    // answer.
    this.complete(false, 'The authorize view was closed.');
  }

  private async authorize(): Promise<void> {
    const { platform } = PlatformManager.instance;
    const button = this.getNodeWithName('ok_btn');
    try {
      platform?.cleanLogin();
      // Thrown inside the `try`, so it reaches the caller as the reason of a failed login.
      if (!platform || !button) throw new Error('There is nothing to authorize with.');
      const result = await platform.login(button);
      await (this.viewController as AuthorizeViewController | undefined)?.loginAtServer({ isSuccess: true, ...result });
      this.complete(true);
    } catch (error) {
      this.complete(false, error);
    }
  }

  /** Closes the window and reports the result of the login. Later results are ignored. */
  private complete(success: boolean, reason?: unknown): void {
    const { callback } = this;
    // Must be cleared before `hideView()`, because closing leads to `onClose`, which calls
    // `complete` again.
    this.callback = undefined;
    if (!callback) return;
    callback(success, reason);
    this.viewController?.hideView();
  }
}
