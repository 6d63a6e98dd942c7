/*
 * Plays the appearance of a drawn sign, and later its flight to the prayer button. `show` must
 * finish before the sign can be claimed, and `animateToPrayer` takes that away again before it
 * moves the node. Both animate the same node, so each `show` starts by resetting it.
 */
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';

/**
 * Shows the zodiac sign that the server has drawn. When the player claims the sign, it moves to the button of the
 * prayer page.
 */
export class DrawnSign {
  constructor(private readonly page: BaseView) {}

  async show(sign: string): Promise<void> {
    const { node } = this;
    const end = this.page.getNodeWithName('zodiac_end_point');
    if (!node || !end) return;
    this.page.getComponentWithName('zodiac_icon', Sprite)?.setFrameByName(`z${sign}`);
    // An earlier `animateToPrayer` leaves the node at the prayer button with scale 0. The sign now
    // starts at 8, shrinks to 1.2, waits 0.6 seconds, then moves to the end point at scale 2.
    node.position = { x: 0, y: 0 };
    node.scale = 8;
    this.page.setNodeActive('zodiac_panel', true);
    playSound(AudioPath.ZODIACAPPEAR);
    await tween(node)
      .to(0.25, { scale: 1.2 }, { easing: 'backOut' })
      .delay(0.6)
      .call(() => playSound(AudioPath.LARGGERZODIAC))
      .to(0.5, { x: end.x, y: end.y, scale: 2 }, { easing: 'quartOut' })
      .finished();
    this.setClaimable(true);
  }

  async animateToPrayer(): Promise<void> {
    const { node } = this;
    const prayer = this.page.getNodeWithName('zodiac_spine');
    this.setClaimable(false);
    if (!node?.parent || !prayer) return;
    // The tween sets a position relative to the parent, so the world position of the target is
    // converted first.
    const { x, y } = node.parent.toLocal(prayer.worldPosition);
    await tween(node).to(0.4, { x, y, scale: 0 }, { easing: 'quadIn' }).finished();
  }

  hide(): void {
    this.setClaimable(false);
    this.page.setNodeActive('zodiac_panel', false);
  }

  private setClaimable(can: boolean): void {
    for (const name of ['zodiac_touch', 'receive']) this.page.setNodeActive(name, can);
  }

  private get node() {
    return this.page.getNodeWithName('zodiac_instance');
  }
}
