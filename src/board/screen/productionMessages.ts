import { guideManager, startGuide } from '#common/guides';
import { packNumber } from '#config/packNumber';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { TipsManager } from '#framework/views/TipsManager';
import { ViewManager } from '#framework/views/ViewManager';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { BornActionResult } from '../items/ItemDefine';
import { runAfterMove } from '../registry/automaticWindows';
import { BoardController } from '../registry/BoardController';
import { getEnergyShop } from '../registry/energyShop';
import type { BoardPage } from './BoardPage';

const FAILURE_TEXTS: Readonly<Partial<Record<BornActionResult, string>>> = {
  [BornActionResult.BoardFull]: 'tishi_qpfull',
  [BornActionResult.ItemNoStore]: 'tishi_cd',
  [BornActionResult.ActivityOffline]: 'tishi_offline',
  [BornActionResult.BingoActivityOffline]: 'activity_offline',
  [BornActionResult.SeasonNotBegun]: 'christmas_tips5',
};

/** The offer of energy opens at least this many seconds after the message about missing energy. */
const MESSAGE_SECONDS = 1.1;
/** Number of messages about missing energy so far. The offer can follow only the latest message. */
let refusedTaps = 0;

export const cardLevel = (): string => String(packNumber('cardLevel'));

/** Reacts to a failed production, for example with a message. */
export async function showBornFailureTips(result: BornActionResult, page: BoardPage | undefined): Promise<void> {
  const tips = TipsManager.instance;
  if (result === BornActionResult.BoxIsUnlocking) {
    tips?.show('tishi_opening');
    await page?.btnFlash(0.1);
    await page?.btnFlash(0.15);
    return;
  }
  PlatformManager.instance.platform?.vibrate(VibrateType.Medium);
  // There is no message for this result, so a sound is played.
  if (result === BornActionResult.Failure) playSound(AudioPath.CHOOSE);
  if (result === BornActionResult.EnergyNotEnough) offerEnergy();
  if (result === BornActionResult.CardLevelNotEnough) tips?.show('function_need_upgrade', [cardLevel()]);
  const tip = FAILURE_TEXTS[result];
  if (tip) tips?.show(tip);
}

/** Offers energy, unless a tutorial about energy starts or a tutorial blocks other touches. */
function offerEnergy(): void {
  if (startGuide('checkBuyEnergyGuide') || guideManager()?.isExecuteForceGuide()) return;
  TipsManager.instance?.show('tishi_tilibuzhu');
  const tapNumber = ++refusedTaps;
  const board = BoardController.curBoardType;
  const isStillHere = () => BoardController.curBoardType === board && !Entry.getManager(ViewManager)?.isCovered;
  // Opens the offer later, because the message would cover it.
  void delayPromise(MESSAGE_SECONDS, () =>
    runAfterMove(() => {
      if (tapNumber === refusedTaps && isStillHere()) getEnergyShop()?.tryTriggerPowerGift();
    }),
  );
}
