import { Component } from '#engine/Component';
import type { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import { showVideoIcon } from './videoIcon';

/** Replaces the picture of a sprite with the icon for videos. */
@component('DUVivuruzud/AdSprite')
export class AdSprite extends Component {
  @stored adSprite: Sprite | undefined = undefined;

  override onLoad(): void {
    void showVideoIcon(this.adSprite);
  }
}
