/*
 * Fills the text parts of a group and the dark layer of a locked one. The `GroupText` classes only
 * choose a value, and their base class writes it or hides the label on undefined. The other
 * classes set their nodes themselves.
 */
import { ChapterModel } from '#config/generated/models';
import { registerClass } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { CardHelper } from '../../CardHelper';
import type { CardGroupData } from '../../records/CardGroupData';
import { energyOf, GroupText, isIncomplete, ScrollCardGroupBase } from './ScrollCardGroupBase';

@registerClass('CardGroupTextName')
export class CardGroupTextName extends ScrollCardGroupBase<'remote/-card/cardmain/prefab/card_group_name'> {
  override updateView(): void {
    const name = this.getComponentWithName('name', i18nLabel);
    if (name && this.item) name.string = this.item.name;
  }
}

/** Energy on the reward button of a complete group. */
@registerClass('CardGroupTextBtnRewardCount')
export class CardGroupTextBtnRewardCount extends GroupText {
  protected textOf(group: CardGroupData): number | undefined {
    // `isIncomplete` excludes groups with a claimable reward, so this label and the one of
    // `CardGroupProgressRewardText` are not visible together. A group without energy still shows
    // "0", because only undefined hides the label.
    return group.canReward() && !this.isHistory ? energyOf(group) : undefined;
  }
}

@registerClass('CardGroupProgressText')
export class CardGroupProgressText extends GroupText {
  protected textOf(group: CardGroupData): string | undefined {
    // Uses the same two counts as the progress bar, for example "6/9".
    return isIncomplete(group) ? `${group.validCardCount}/${group.totalCardCount}` : undefined;
  }
}

@registerClass('CardGroupProgressRewardText')
export class CardGroupProgressRewardText extends GroupText {
  protected textOf(group: CardGroupData): number | undefined {
    return !this.isHistory && isIncomplete(group) ? energyOf(group) : undefined;
  }
}

/** Dark layer over the cover of a locked group. */
@registerClass('CardGroupUnlockBg')
export class CardGroupUnlockBg extends ScrollCardGroupBase<'remote/-card/cardmain/prefab/card_group_unlock_bg'> {
  override updateView(): void {
    this.setNodeActive('content', this.item?.isLocked() ?? false);
  }
}

/** Says what unlocks a group: a room, such as "3-2 解锁" (room 2 of chapter 3), or a commission. */
@registerClass('CardGroupUnlockText')
export class CardGroupUnlockText extends ScrollCardGroupBase<'remote/-card/cardmain/prefab/card_group_unlock_text'> {
  override updateView(): void {
    const { item: group } = this;
    this.setNodeActive('text_content', group?.isLocked() ?? false);
    // The old text may stay, because its node is hidden now.
    if (!group?.isLocked()) return;
    const isCommission = CardHelper.isEntrustGroupCard(group);
    // The suffix belongs to room numbers; the text for a commission stands without it.
    this.setNodeActive('suffix_text', !isCommission);
    this.setText('area_text', isCommission ? i18nManager.getLabel('card_group_by_errand') : roomNumber(group));
  }
}

function roomNumber({ matchId, unlockId }: CardGroupData): string {
  // Numbers follow the order of the config: chapter index 2 and area index 1 become "3-2". An
  // unknown chapter gives -1 for both and so "0-0".
  const chapter = ChapterModel.modelsArray.findIndex(({ id }) => id === matchId);
  const area = ChapterModel.modelsArray[chapter]?.belongArea.indexOf(unlockId) ?? -1;
  return `${chapter + 1}-${area + 1}`;
}
