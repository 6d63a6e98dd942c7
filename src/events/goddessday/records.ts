/*
 * Sets up the history window of the wheel. Each saved result holds an id and a time, and
 * `createRow` looks up the id in the config table to show either a sign with its name or the
 * rewards of the field.
 */
import { type RewardRow, registerRewardHistory } from '#activity/kit/pages/rewardHistoryPage';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GoddessDayModel } from '#config/generated/models';
import { Entry } from '#framework/Entry';
import { cancelPictureLoad } from '#framework/views/showPictureWhenLoaded';
import type { GoddessRewardList } from '#schema/pb';
import { SpecialType } from './GoddessDayArg';
import { SPECIAL_PICTURES } from './WheelField';

/* The window that lists the latest results of the wheel. */

const NAMES: Readonly<Record<number, string | undefined>> = {
  [SpecialType.NextCircle]: 'sea_way_inward',
  [SpecialType.Conch]: 'mermaid_item_02',
  [SpecialType.Coral]: 'mermaid_item_01',
};

registerRewardHistory<GoddessRewardList>('GoddessDayAwardRecordView', {
  folder: 'remote/-activity/-goddessday/awardrecord/prefab',
  book: () => Entry.getController('GoddessDayController')?.latestRewards,
  createRow: ({ id = '', time = 0 }): RewardRow => {
    const { special = 0, reward = '' } = GoddessDayModel.getModelById(id) ?? {};
    const [sign, name] = [SPECIAL_PICTURES[special], NAMES[special]];
    // Ordinary fields have no sign, so their rewards are shown. An id missing from the table also
    // ends here, with an empty reward text.
    if (!sign || !name) return { time, rewards: FunctionsUtils.convertConfigPropsToPbDatas(reward) };
    return {
      time,
      rewards: [],
      isSpecial: true,
      name,
      // Cancels first, so that a picture requested earlier for this node can't replace the sign
      // when it arrives.
      renderPicture(picture) {
        cancelPictureLoad(picture);
        picture.setFrameByName(sign);
      },
    };
  },
});
