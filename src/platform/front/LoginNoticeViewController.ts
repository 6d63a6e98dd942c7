/*
 * Keeps the announcements that arrive on entering a server room, and holds up the login while one
 * of them is on screen. Their pictures are loaded ahead into a map that the view reads through
 * `loadRemoteSpriteFrame`. `tryShowLoginNoticeView` waits on a promise that `viewDidDisappear`
 * resolves, and then rejects if the announcement blocks the game.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { GameNoticeConfig } from '#net/SingleRoomState';
import { serverRoomEntered } from '#net/serverRoomEntered';
import { EnNoticeType } from '#schema/pb';
import { native } from '../nativeApp';

/**
 * Shows an announcement between the login and the game, such as maintenance. Some announcements don't let the player
 * in.
 */
@registerClass('LoginNoticeViewController')
export class LoginNoticeViewController extends BaseViewController {
  readonly noticeImageMap = new Map<string, SpriteFrame>();
  private notices: readonly GameNoticeConfig[] = [];
  /**
   * Resolves the promise of the waiting login. Set only while an announcement is awaited.
   */
  private onClosed: (() => void) | undefined;

  override onInit(): void {
    serverRoomEntered.attach('LoginNoticeViewController', (state) => this.setLoginNoticeDatas(state.noticeList));
  }

  override onGameStart(): void {
    this.notices = [];
  }

  setLoginNoticeDatas(list: readonly GameNoticeConfig[] = []): void {
    this.notices = list;
    for (const { bgImg } of list) {
      // A failure here is only logged, and the view tries the same address again when it opens.
      if (bgImg) this.loadRemoteSpriteFrame(bgImg).catch((error) => Logger.warn(`No picture at ${bgImg}.`, error));
    }
  }

  /** Shows the announcement for the login, if there is one. Resolves when the player may continue. */
  async tryShowLoginNoticeView(): Promise<void> {
    if (native.app?.store?.announcements === 'store') return;
    // Takes the first match. Normal announcements don't interrupt the login.
    const notice = this.notices.find(({ noticeType }) => noticeType !== EnNoticeType.NOTICE_NORMAL);
    if (!notice) return;
    await new Promise<void>((resolve) => {
      // Stored before `showView`, because its callback may already call `viewDidDisappear`.
      this.onClosed = resolve;
      this.showView(notice, () => {
        // An announcement that cannot be shown counts as closed.
        if (this.view?.isValid()) this.viewManager?.reorderViewLayer(this, ViewLayer.Supreme);
        else this.viewDidDisappear();
      });
    });
    // Reached after the window is gone. The rejection keeps the caller from continuing to the
    // game.
    if (isBlocking(notice)) throw PromiseError.errorWith('The login notice lets nobody in.');
  }

  override viewDidDisappear(): void {
    // Does nothing if no login is waiting, so a repeated call does no harm.
    this.onClosed?.();
    this.onClosed = undefined;
  }

  async loadRemoteSpriteFrame(url: string): Promise<SpriteFrame | undefined> {
    const loadedFrame = this.noticeImageMap.get(url);
    if (loadedFrame) return loadedFrame;
    const frame = await Entry.getManager(AssetsManager)?.loadRemoteSpriteFrameAsync(url);
    // Only loaded frames are kept, so a failed address is requested again next time.
    if (frame) this.noticeImageMap.set(url, frame);
    return frame;
  }
}

/**
 * Decides both whether the view hides its close button and whether the login is rejected
 * afterwards.
 */
export const isBlocking = ({ noticeType }: GameNoticeConfig): boolean =>
  noticeType === EnNoticeType.NOTICE_LOADING_NOT_GAME;
