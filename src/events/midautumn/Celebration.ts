/*
 * Shows a full-screen overlay for one item and lets the caller wait until it is dismissed. `show`
 * fills and animates the overlay, then waits for a promise whose resolver is kept in
 * `resolveShow`; `close`, called by a tap or by the next `show`, hides the overlay and settles
 * that promise. The stored resolver is also the flag for being open, so it must be set and cleared
 * together with the overlay.
 */
import { loadItemSprite } from '#board/items/itemPictures';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';

/** Duration of the animation with which the item appears. The hint to continue is shown afterwards. */
const APPEAR_SECONDS = 0.8;
const GUEST_NODES = ['guest_1', 'guest_2'] as const;

/** Full-screen animation for a new item. */
export class Celebration {
  private resolveShow: (() => void) | undefined;

  constructor(private readonly page: BaseView) {
    page.addClickEventListenerByName('celebration', () => this.close());
  }

  get isShowing(): boolean {
    return this.resolveShow !== undefined;
  }

  /** Shows the animation until the player taps or the page closes. For the top item, two characters appear, too. */
  async show(itemId: string, name: string, isBest = false): Promise<void> {
    // Ends an overlay that is still open. Otherwise its resolver would be overwritten below and
    // its caller would wait forever.
    this.close();
    const { page } = this;
    const [background, newLight] = [page.getNodeWithName('celebration'), page.getNodeWithName('new_light')];
    const sprite = newLight?.getComponent(Sprite);
    // Returns before a resolver is stored, so `isShowing` stays false and the caller continues at
    // once.
    if (!background || !newLight || !sprite) return;
    // Not awaited: the animation starts even if the picture is still loading.
    void showPictureWhenLoaded(sprite, () => loadItemSprite(itemId));
    page.setText('light_name', i18nManager.getLabel(name));
    page.setText('new_told', i18nManager.getLabel(isBest ? 'midautumn_full_moon' : 'midautumn_new_light'));
    page.setNodeActive('guests', isBest);
    if (isBest)
      for (const guest of GUEST_NODES) page.getComponentWithName(guest, Skeleton)?.setAnimation('NormalIdle3', true);
    // The previous run left the hint visible.
    page.setNodeActive('continue', false);
    background.active = true;
    const opacity = background.getComponent(Opacity);
    if (opacity) {
      opacity.opacity = 0;
      tween(opacity).to(0.3, { opacity: 255 }).start();
    }
    page.getComponentWithName('rays', Skeleton)?.setAnimation('an', true);
    playSound(isBest ? AudioPath.WHEEL_CUP_SHOW : AudioPath.PB_LEVEL_SHOW);
    // Created before the animation is awaited, so that a tap during it counts. After a tap at 0.2
    // seconds the overlay disappears at once, but `show` still returns only when the 0.8 seconds
    // are over.
    const closed = new Promise<void>((resolve) => {
      this.resolveShow = resolve;
    });
    newLight.scale = 0;
    await tween(newLight).to(APPEAR_SECONDS, { scale: 2.6 }, { easing: 'backOut' }).finished();
    // The page may have been destroyed during the animation.
    if (!page.isValid()) return;
    page.setNodeActive('continue', true);
    await closed;
  }

  close(): void {
    const { resolveShow } = this;
    if (!resolveShow) return;
    // Cleared first, so a second call stops at the check above and the promise is settled once.
    this.resolveShow = undefined;
    this.page.setNodeActive('celebration', false);
    resolveShow();
  }
}
