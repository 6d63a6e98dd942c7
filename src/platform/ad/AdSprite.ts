import { Component } from '#engine/Component';
import type { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import { showVideoIcon } from './videoIcon';

/** Shows the icon for videos in a sprite. */
@component('DUVivuruzud/AdSprite')
export class AdSprite extends Component {
  @stored adSprite: Sprite | undefined = undefined;

  override onLoad(): void {
    void showVideoIcon(this.adSprite);
  }
}
