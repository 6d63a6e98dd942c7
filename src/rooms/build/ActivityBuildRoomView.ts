/*
 * Fills the build window of an event room with the next piece of furniture, its price and the
 * player's stock of the currency, and starts the build on a tap. `refreshItemView` stores the
 * piece and the currency icon, and `build` relies on both, so a tap has no effect until a refresh
 * has found a piece. `build` starts the payment animation, chains the reward animation to it and
 * hands the combined promise to the controller together with the piece.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { VipsceneModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Sprite } from '#engine/components/Sprite';
import { ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Logger } from '#framework/host/Logger';
import { i18nManager } from '#framework/texts/i18nManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { setLabelText } from '#framework/views/setLabelText';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { EnRewardType } from '#schema/pb';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomInfoProvider } from '../config/RoomInfoProvider';
import { SceneHelper } from '../config/SceneHelper';
import { BuildRoomView } from './BuildRoomView';

/** The build window in the room of an event. It shows the next piece of furniture and its price. */
@registerClass('ActivityBuildRoomView')
export class ActivityBuildRoomView extends BuildRoomView {
  private nextObject: VipsceneModel | undefined;
  /** Name of the picture that shows the currency of the price. */
  private currencyIcon = '';

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/Activitybuildroom/prefab';
  }

  override onInit(): void {
    super.onInit();
    this.addClickEventListenerByName(
      'green_btn_node',
      GameUtils.buttonCool(500)(() => this.build()),
    );
    // An inactive window ignores this event, so its price can become outdated. `build` therefore
    // compares the currency again before it starts.
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, () => this.isActive() && this.refreshItemView());
  }

  /**
   * Replaces the inherited method with an empty one, so nothing is registered here for this
   * window.
   */
  protected override registerGuides(): void {}

  override refreshItemView(): void {
    const { gameModule, roomId } = this.controller;
    this.nextObject = PlayerManager.instance?.userData.activitySceneData.getBuildingObjectModel(roomId);
    const { value, target } = SceneHelper.getMainModuleRoomProgress(roomId);
    // The keys are the names of the label nodes, so a key must change together with its node in
    // the prefab.
    const textByNode = {
      title_label: i18nManager.getLabel(RoomConfigController.getActivityRoomConfig(roomId)?.areaName ?? ''),
      talk_label: i18nManager.getLabel(this.nextObject?.buildName ?? ''),
      exp_num: `x${this.nextObject?.xpreward ?? 0}`,
      progress_label: `${value}/${target}`,
    };
    for (const [name, text] of Object.entries(textByNode)) setLabelText(this.getNodeWithName(name), text);
    const cost = SceneHelper.getObjectBuildCost(this.nextObject);
    const ownedAmount = RoomInfoProvider.getBuildStarCount(gameModule);
    // With a price of 3, a player who owns 3 sees the green button and one who owns 2 sees the
    // grey one. Without a next piece both are hidden.
    this.setNodeActive('green_btn_node', this.nextObject !== undefined && ownedAmount >= cost);
    this.setNodeActive('gray_btn_node', this.nextObject !== undefined && ownedAmount < cost);
    // Must come after the two buttons are switched, because `payButton` goes by which one is
    // active. Earlier, the amounts could land on the button that is about to be hidden.
    const button = this.payButton;
    setLabelText(button?.find('has_num'), String(ownedAmount));
    setLabelText(button?.find('need_num'), String(cost));
    this.currencyIcon = this.controller.starName;
    button?.find('icon')?.getComponent(Sprite)?.setFrameByName(this.currencyIcon);
  }

  /** The green button if it is visible, otherwise the grey one. */
  private get payButton(): Node | undefined {
    const green = this.getNodeWithName('green_btn_node');
    return green?.active ? green : this.getNodeWithName('gray_btn_node');
  }

  private build(): void {
    const { controller, nextObject } = this;
    // The cooldown on the button only spaces out taps. `isBuilding` also drops a tap that comes
    // while a longer build is still running.
    if (!nextObject || controller.isBuilding) return;
    // The currency has changed, for example because the event has ended. The player must see the new price before
    // paying.
    if (this.currencyIcon !== controller.starName) {
      this.refreshItemView();
      return;
    }
    // Read before `buildRoomObject` is called, so that progress made by this build cannot replace
    // the reward with a later one.
    const rewardId = controller.getNextBuildRewardItemId();
    const pricePosition = this.payButton?.find('icon')?.worldPosition ?? ZERO;
    const paymentAnimation = controller.costStarAnimation(
      SceneHelper.getObjectBuildCost(nextObject),
      pricePosition,
      () => this.playProgressAnimation(),
    );
    // The reward waits for the payment animation. If that rejects, `showReward` is skipped and the
    // rejection passes into `animations`.
    const animations = rewardId ? paymentAnimation.then(() => this.showReward(rewardId)) : paymentAnimation;
    // Not awaited, so the vibration below comes at once. The catch logs a failed build, which
    // would otherwise be an unhandled rejection.
    controller
      .buildRoomObject(nextObject, animations)
      .catch((error: unknown) => Logger.error(`The build of ${nextObject.id} was interrupted.`, error));
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
  }

  /** Animates the reward from its position in the window. */
  private async showReward(rewardId: string): Promise<void> {
    const { controller } = this;
    const from = this.getRewardWorldPositon() ?? this.boundNode.worldPosition;
    const [reward] = FunctionsUtils.convertConfigPropsToPbDatas(rewardId);
    // Only the first converted entry decides. A raffle ticket, or an id that converts to no
    // entries, takes the item animation instead of the bundle animation.
    const isCounted = reward && reward.type !== EnRewardType.REWARD_TYPE_LOVER_REWARD_TICKET;
    if (isCounted) await controller.playGetBundleAnimation(rewardId, from);
    else await controller.playGetItemAnimation(rewardId, from);
  }
}
