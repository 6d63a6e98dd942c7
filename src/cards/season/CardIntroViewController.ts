import { goToBoard } from '#activity/kit/board/goToBoard';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { viewController } from '#framework/classes/decorators';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { blockInput } from '#framework/views/blockInput';
import type { CardIntroView } from './CardIntroView';

/** Reward for closing the introduction for the first time: id of a row in propss.tsv. */
const STARTER_REWARD = '230240';

/** Opens the introduction to the card albums. When the player closes it for the first time, they get a reward. */
@viewController('CardIntroViewController')
export class CardIntroViewController extends BaseViewController<CardIntroView> {
  override viewDidDisappear(): void {
    const save = PlayerManager.instance?.userData.cardData;
    if (!save || save.hadGuide) return;
    save.hadGuide = true;
    const rewards = FunctionsUtils.convertConfigPropsToPbDatas(STARTER_REWARD);
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.CardRookie);
    void showRewards(rewards).then(() =>
      blockInput(async () => {
        await delayPromise(0.3);
        goToBoard('here');
      }),
    );
  }
}
