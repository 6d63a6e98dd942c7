/*
 * Shows a butterfly made of three sprites and keeps its two wings moving. Enabling the component
 * starts an endless flapping tween on each wing, while the refresh methods only swap the pictures,
 * so the look can change without disturbing the movement.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import type { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import { flapWing } from './flapWing';

/** A butterfly with moving wings, which can replace an icon. */
@component('ButterFlyAnimation')
export class ButterFlyAnimation extends Component {
  @stored leftSprite: Sprite | undefined;
  @stored centerSprite: Sprite | undefined;
  @stored rightSprite: Sprite | undefined;
  @stored normalLeftSpriteFrame: SpriteFrame | undefined;
  @stored normalCenterSpriteFrame: SpriteFrame | undefined;
  @stored normalRightSpriteFrame: SpriteFrame | undefined;
  @stored colorfulLeftSpriteFrame: SpriteFrame | undefined;
  @stored colorfulCenterSpriteFrame: SpriteFrame | undefined;
  @stored colorfulRightSpriteFrame: SpriteFrame | undefined;

  refreshAsNormal(): void {
    this.show(this.normalLeftSpriteFrame, this.normalCenterSpriteFrame, this.normalRightSpriteFrame);
  }

  refreshAsColorful(): void {
    this.show(this.colorfulLeftSpriteFrame, this.colorfulCenterSpriteFrame, this.colorfulRightSpriteFrame);
  }

  override onEnable(): void {
    // The centre sprite is left out because only the wings flap. A wing that isn't assigned is
    // skipped.
    for (const wing of [this.leftSprite, this.rightSprite]) if (wing) flapWing(wing.node).repeatForever().start();
  }

  /**
   * Frames are matched to sprites by position, so callers must pass them in the order left,
   * centre, right. An undefined frame clears the picture of its sprite.
   */
  private show(...frames: readonly (SpriteFrame | undefined)[]): void {
    [this.leftSprite, this.centerSprite, this.rightSprite].forEach((sprite, i) => {
      if (sprite) sprite.spriteFrame = frames[i];
    });
  }
}
