/*
 * Keeps a firefly hovering around its rest height and labels it with a team member's name.
 * `onInit` reads the rest height once and passes it through every later call of `float`, so the
 * random movements do not shift it over time.
 */
import { isMe } from '#data/isMe';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { i18nManager } from '#framework/texts/i18nManager';
import { shortenName } from '#framework/texts/shortenName';
import { pick } from '#framework/utils/lists';
import { ChildView } from '#framework/views/ChildView';
import { nameOf } from '#rank/common/RankedPlayer';
import type { RankEntry } from '#schema/pb';

const MAX_NAME_LENGTH = 4;
const FLOAT_HEIGHT = 20;
/**
 * 'linear' is listed twice, so it is picked more often and can serve both directions.
 */
const EASINGS = ['quadIn', 'quadOut', 'sineIn', 'sineOut', 'linear', 'linear'] as const;

/** A firefly on the match page. It shows the name of a team member, or "我" (me) for the player. */
export class FireFlyItem extends ChildView {
  override onInit(): void {
    const figure = this.getNodeWithName('spine');
    if (figure) this.float(figure.y);
  }

  /**
   * Stops the movement, which would otherwise go on changing the node after the item is gone.
   */
  override onDestroy(): void {
    const figure = this.getNodeWithName('spine');
    if (figure) engine.tweens.stopAllByTarget(figure);
  }

  /**
   * An empty name is shown as '...'.
   */
  upData(entry: RankEntry): void {
    this.setText(
      'name_label',
      isMe(entry) ? i18nManager.getLabel('UI_me') : shortenName(nameOf(entry), MAX_NAME_LENGTH) || '...',
    );
  }

  private float(rest: number): void {
    const figure = this.getNodeWithName('spine');
    if (!figure || !this.isValid()) return;
    // Between 1.5 and 2 seconds for each direction, so that the fireflies do not move in step.
    const time = 1.5 + Math.random() / 2;
    const [down = 'linear', up = 'linear'] = pick(EASINGS, 2);
    const floating = tween(figure)
      .to(time, { y: rest - FLOAT_HEIGHT / 2 }, { easing: down })
      .to(time, { y: rest + FLOAT_HEIGHT / 2 }, { easing: up })
      .call(() => this.float(rest));
    floating.endless = true;
    floating.start();
  }
}
