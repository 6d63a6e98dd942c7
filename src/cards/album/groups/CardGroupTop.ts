/*
 * Switches the tags of a group on and off and shakes the tag for new cards. `updateView` can run
 * often for the same group, so it compares the wanted state with the tag's current one before it
 * touches the animation.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { stopMoving } from '../list/LayerView';
import { shakeRepeatedly } from '../list/shake';
import { ScrollCardGroupBase } from './ScrollCardGroupBase';

/** Tags of a group, such as the one for new cards. */
@registerClass('CardGroupTop')
export class CardGroupTop extends ScrollCardGroupBase<'remote/-card/cardmain/prefab/card_group_top'> {
  override updateView(): void {
    const { item: group } = this;
    if (!group) return;
    this.setNodeActive('tag_match', group.isMatchGroup());
    this.setNodeActive('tag_activity', group.isActivityGroup());
    const sign = this.getComponentWithName('tag_activity', Sprite);
    if (sign && group.isActivityGroup()) {
      const frames = this.getAssetWithName('card_group', SpriteAtlas);
      sign.spriteFrame = frames?.getSpriteFrame(`activity_tag_${group.groupLevel}`);
    }
    const isNew = !this.isHistory && !group.isLocked() && group.hadNewCardReward();
    const tag = this.getNodeWithName('new_tag');
    // Without this return, each update would restart a shake that is already running.
    if (isNew === tag?.active) return;
    this.setNodeActive('new_tag', isNew);
    if (isNew) shakeRepeatedly(tag);
    else stopMoving(tag);
  }

  override onDestroy(): void {
    super.onDestroy();
    // The base class stops only the part's own node, not this child.
    stopMoving(this.getNodeWithName('new_tag'));
  }
}
