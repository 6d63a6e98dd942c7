import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { ticketGrant } from '#common/rewards/ticketGrant';
import { Logger } from '#framework/host/Logger';
import { LoadingManager } from '#framework/views/LoadingManager';
import { EnRewardType, EnValentineLevelType } from '#schema/pb';

/**
 * Requests the raffle ticket that a reward can contain. Returns false if this fails. The furniture is then not built.
 */
export async function takeRaffleTicket(rewardId: string | undefined, rewardIndex: number): Promise<boolean> {
  const requestTickets = ticketGrant.ask();
  if (!rewardId || rewardIndex < 0 || !requestTickets) return true;
  const ticketType = EnRewardType.REWARD_TYPE_LOVER_REWARD_TICKET;
  const bundle = FunctionsUtils.convertConfigPropsToPbDatas(rewardId);
  if (!bundle.some(({ type, amount }) => type === ticketType && (amount ?? 0) > 0)) return true;
  // The loading indicator blocks touches, so that the player stays in the room until the server has answered.
  const spinner = LoadingManager.instance?.showLoading();
  try {
    await requestTickets([{ levelType: EnValentineLevelType.VALENTINE_LEVEL_BUILD, level: [String(rewardIndex)] }]);
    return true;
  } catch (error) {
    Logger.info(`No ticket was granted for the reward ${rewardId}.`, error);
    return false;
  } finally {
    LoadingManager.instance?.hideLoading(spinner);
  }
}
