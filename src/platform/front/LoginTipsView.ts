/*
 * Turns a reason for a failed login into a window with a hint, an id to copy and up to two
 * buttons. Opening sets the texts, the visible buttons and two fields, the callback and the rule
 * for closing. The tap handler from `onInit` reads these fields later, so it must not capture
 * their values itself.
 */
import { registerClass } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { fitNotice } from '#framework/widgets/fitNotice';
import { SocketLoginTask } from '#net/SocketLoginTask';
import { copyOnTap } from './copyOnTap';
import { TipsType } from './TipsType';

export type LoginTip = TipsType | readonly [kind: TipsType, uidText?: string, retry?: () => void];

const HINTS: Readonly<Record<TipsType, string>> = {
  [TipsType.None]: 'UI_login_internet_error',
  [TipsType.Platform]: 'UI_platform_error',
  [TipsType.AccountDiabled]: 'UI_account_disabled',
  [TipsType.InternetError]: 'UI_login_internet_error',
  [TipsType.pbVersionLow]: 'UI_pb_version_low',
  [TipsType.Privacy]: '请勾选并同意登录按钮下的隐私协议后再进入游戏',
  [TipsType.Socket]: 'UI_login_socket_error',
};

/** Shows why the player cannot log in. A tap on the player's id copies it. */
@registerClass('LoginTipsView')
export class LoginTipsView extends BaseView {
  private retry: (() => void) | undefined;
  /** True if a tap on the button closes the window. */
  private closesOnTap = true;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/logintipsview/';
  }

  override onInit(): void {
    copyOnTap(this, 'uid');
    this.addClickEventListenerByName('btn', () => {
      // Runs before the check below, so a window that stays open calls it again on each further
      // tap.
      this.retry?.();
      if (!this.closesOnTap) return;
      this.retry = undefined;
      this.viewController?.hideView();
    });
  }

  override onOpen(tip: LoginTip): void {
    // A bare `TipsType` is a number, so only the tuple form counts as an object.
    const [kind, uidText, retry] = typeof tip === 'object' ? tip : [tip];
    this.retry = retry;
    // Stays open until the game restarts, because this can take long without a connection.
    this.closesOnTap = kind !== TipsType.pbVersionLow;
    // A socket error has a button even without a callback. A tap then only closes the window.
    const hasButton = kind === TipsType.Socket || retry !== undefined;
    this.setNodeActive('btn', hasButton);
    if (kind === TipsType.pbVersionLow) this.setText('label', i18nManager.getLabel('UI_update_now'));
    this.setNodeActive('close_btn', kind === TipsType.Privacy);
    this.setText('uid', uidText ?? SocketLoginTask.userData?.playerData.userId ?? '');
    this.setText('hint', i18nManager.getLabel(HINTS[kind]));
    fitNotice(this.boundNode, 'hint', ['btn', 'uid'], hasButton);
  }
}
