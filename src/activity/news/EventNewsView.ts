/*
 * Fills the notice window and takes it from opening to closing. `onOpen` resets the nodes and
 * starts `showUntilEnd`, which runs the opening animation and the optional figure side by side,
 * then permits closing and either fades the notice out or leaves it for a tap. The field `notice`
 * ties the asynchronous steps together: `showUntilEnd`, `playFigure` and `holdUntilClosed` compare
 * it after waiting with the notice they began with. Loaded assets leave a function in `releases`,
 * which `onClose` calls.
 */
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import type { NoticeContent } from './showNotice';

/**
 * The opening has three steps, so a notice without a figure that closes by itself takes about 3 ×
 * 0.1 + 1 + 0.5 = 1.8 seconds.
 */
const [STEP_SECONDS, READING_SECONDS, RISE_SECONDS, ROTATION_SECONDS] = [0.1, 1, 0.5, 8];
/**
 * Timeout in seconds for loading and playing a figure. Also the time after which a notice with 'whenTold' closes by
 * itself.
 */
const MAX_SECONDS = 10;

/** Shows one notice at a time. It closes after a while, after a tap, or when its caller ends it. */
@registerClass('EventNewsView')
export class EventNewsView extends BaseView<'remote/-activity/-news/event_news_view'> {
  /** The visible notice. Files that were loaded for an earlier notice are ignored. */
  private notice: NoticeContent | undefined;
  /**
   * False until the opening animation and the wait for the figure are over. Earlier taps are
   * ignored.
   */
  private canClose = false;
  private releases: (() => void)[] = [];

  override onInit(): void {
    this.addClickEventListenerByName('ground', () => this.canClose && this.viewController?.hideView());
  }

  override onOpen(notice: NoticeContent): void {
    const needsTap = notice.closingMode === 'withTap';
    // Must be set before the loads below start, because `holdUntilClosed` reads it to learn which
    // notice an asset belongs to.
    this.notice = notice;
    this.canClose = false;
    for (const name of ['ground', 'rays'] as const) this.setNodeActive(name, needsTap);
    // The background now covers what the player was touching, so the touch must end.
    if (needsTap) engine.touches.cancelAll();
    // Both appear later: the figure once its skeleton has loaded, `go_on` once a tap can close the
    // notice.
    for (const name of ['go_on', 'figure'] as const) this.setNodeActive(name, false);
    this.setText('words', i18nManager.getLabel(notice.textKey));
    this.showPicture(notice.picture);
    if (notice.sound) playSound(notice.sound);
    void this.showUntilEnd(notice);
  }

  override onClose(): void {
    // From here on, loads that are still running release their asset on arrival, and
    // `showUntilEnd` stops at its next check.
    this.notice = undefined;
    for (const name of ['news', 'rays'] as const) {
      const node = this.getNodeWithName(name);
      if (node) engine.tweens.stopAllByTarget(node);
    }
    // The component has to let go of the skeleton data before the loop below releases it.
    const skeleton = this.getComponentWithName('figure', Skeleton);
    if (skeleton) skeleton.data = undefined;
    for (const release of this.releases.splice(0)) release();
  }

  private async showUntilEnd(notice: NoticeContent): Promise<void> {
    const { figure, textKey, closingMode = 'byItself' } = notice;
    const shown =
      figure && waitAtMost(MAX_SECONDS, `The skeleton of the notice "${textKey}"`, this.playFigure(notice, ...figure));
    // Waits for the slower of the two. Without a figure, `shown` is undefined and counts as done.
    await Promise.all([this.appear(), shown]);
    if (this.notice !== notice) return;
    this.canClose = true;
    if (closingMode === 'withTap') this.setNodeActive('go_on', true);
    else await this.riseAndFade(closingMode === 'whenTold' ? MAX_SECONDS : READING_SECONDS);
    // Checked again because the fade can take 10.5 seconds. If the caller has ended this notice
    // meanwhile, `hideView()` could close the next one.
    if (this.notice === notice && closingMode !== 'withTap') this.viewController?.hideView();
  }

  private async appear(): Promise<void> {
    const [node, rays] = [this.getNodeWithName('news'), this.getNodeWithName('rays')];
    if (!node) return;
    const opacity = node.getComponent(Opacity);
    // Fading out leaves the opacity at 0, so the next notice would be invisible without this.
    if (opacity) opacity.opacity = 255;
    if (rays?.active) tween(rays).by(ROTATION_SECONDS, { angle: -360 }).repeatForever().start();
    // `riseAndFade` moves the node up by 100 relative to its position. Without this reset, the
    // next notice would start at 220 instead of 120.
    Object.assign(node, { scale: 0.4, y: 120 });
    await tween(node)
      .to(STEP_SECONDS, { scale: 1.1 })
      .to(STEP_SECONDS, { scale: 0.95 })
      .to(STEP_SECONDS, { scale: 1 })
      .finished();
  }

  private async riseAndFade(after: number): Promise<void> {
    const node = this.getNodeWithName('news');
    const opacity = node?.getComponent(Opacity);
    if (!node || !opacity) return;
    // Both tweens have the same delay and duration, so waiting for the second one is enough.
    tween(opacity).delay(after).to(RISE_SECONDS, { opacity: 0 }).start();
    await tween(node).delay(after).by(RISE_SECONDS, { y: 100 }, { easing: 'quadOut' }).finished();
  }

  private showPicture(path: string | undefined): void {
    const sprite = this.getComponentWithName('picture', Sprite);
    const assets = Entry.getManager(AssetsManager);
    if (!sprite || !assets) return;
    // Done even without a new path, so that the picture of an earlier notice does not stay.
    clearPicture(sprite);
    if (!path) return;
    void showPictureWhenLoaded(sprite, () =>
      this.holdUntilClosed(assets.loadSpriteFrameAsync(path), () => assets.releaseSpriteFrame(path)),
    );
  }

  private async playFigure(
    notice: NoticeContent,
    path: string,
    firstAnimation: string,
    loopedAnimation?: string,
  ): Promise<void> {
    const skeleton = this.getComponentWithName('figure', Skeleton);
    const assets = Entry.getManager(AssetsManager);
    if (!skeleton || !assets) return;
    try {
      const data = await this.holdUntilClosed(assets.loadSpineAsync(path), () => assets.releaseAsset(path, 'spine'));
      // If the notice has closed during the load, `holdUntilClosed` has already released the data,
      // so it must not be used.
      if (this.notice !== notice) return;
      skeleton.data = data;
      this.setNodeActive('figure', true);
      await skeleton.play(firstAnimation);
      if (loopedAnimation && this.notice === notice) skeleton.setAnimation(loopedAnimation, true);
    } catch (error) {
      Logger.warn(`The skeleton "${path}" could not be loaded. The notice is shown without it.`, error);
    }
  }

  /**
   * Loads an asset for the visible notice. It is released when the notice closes, or at once if that has already
   * happened.
   */
  private async holdUntilClosed<T>(load: Promise<T>, release: () => void): Promise<T> {
    // Remembered before the wait, because `this.notice` can be undefined or another notice
    // afterwards.
    const { notice } = this;
    const asset = await load;
    if (this.notice === notice) this.releases.push(release);
    else release();
    return asset;
  }
}
