import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { VipsceneModel } from '#config/generated/models';
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName, GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { color } from '#framework/constants/style';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { GameUtils } from '#framework/utils/GameUtils';
import { ChildView } from '#framework/views/ChildView';
import { TipsManager } from '#framework/views/TipsManager';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { EnRewardType } from '#schema/pb';
import type { BuildRoomViewController } from '../build/BuildRoomViewController';
import { loverEvent } from '../config/loverEvent';
import { RoomConfigController } from '../config/RoomConfigController';
import { BuildType, buildTypeOf, type RoomObjectModel } from '../config/RoomDefines';
import { RoomInfoProvider } from '../config/RoomInfoProvider';
import { SceneHelper } from '../config/SceneHelper';
import type { BuildComponent } from '../parts/BuildComponent';

/**
 * Smallest distance between the upper edge of the safe area and the tip of a price. The price is then below the sign
 * with the room's name.
 */
const MIN_TOP = 225;

/** Button that builds the next stage of a part of the room. It shows the price. */
@registerClass('RoomBuildShortcutButton')
export class RoomBuildShortcutButton extends ChildView {
  roomId = '';
  /** The module of the room: the main game or cups. The player can be in the other module while the button exists. */
  gameModule = GameModule.Main;
  roomObjectLine: readonly RoomObjectModel[] = [];
  /** The part of the room in which the button builds. */
  part: BuildComponent | undefined;

  override onInit(): void {
    const tapped = GameUtils.buttonCool(500)(() => this.onClick());
    this.addClickEventListener(this.getComponentWithName('btn', Button), tapped);
    this.addEventListener(EventName.UP_RES, ({ resourceType }) => {
      if (resourceType === this.buildStar) this.refresh();
    });
    // Updates the button after each build. Also when an event opens or closes, because this can change the prices in
    // its room.
    for (const change of [EventName.UNLOCK_NEW_ROOM_OBJECT, EventName.ACTIVITY_OPEN_STATUS_CHANGE])
      this.addEventListener(change, () => this.refresh());
  }

  /** The next stage to build, even if the player can't pay for it. undefined if there is none. */
  get nextUnlockedRoomObjectModel(): RoomObjectModel | undefined {
    if (!this.roomObjectLine.length) return undefined;
    const built = RoomInfoProvider.getUnlockedObjectIds(this.gameModule);
    return this.roomObjectLine.find(
      (row) => !built.includes(row.id) && (!row.unlockType || built.includes(row.unlockType)),
    );
  }

  containObjectId(objectId: string): boolean {
    return this.roomObjectLine.some(({ id }) => id === objectId);
  }

  refresh(): void {
    const next = this.nextUnlockedRoomObjectModel;
    engine.tweens.stopAllByTarget(this.boundNode);
    this.boundNode.scale = isQuickUpgradeOff() ? 0 : 1;
    if (!next) {
      this.hide();
      return;
    }
    this.showPrice(next);
    this.moveTo(next);
    this.show();
  }

  playShowAnimation(): Promise<unknown> {
    return this.scaleTo(1);
  }

  /** Updates the button. If it is visible, animates how it appears. */
  popIn(): void {
    this.refresh();
    if (!this.boundNode.active || !this.boundNode.scale) return;
    this.boundNode.scale = 0;
    void this.playShowAnimation();
  }

  playHideAnimation(): Promise<unknown> {
    return this.scaleTo(0);
  }

  clean(): void {
    this.roomId = '';
    this.roomObjectLine = [];
    this.part = undefined;
    this.hide();
  }

  private get buildStar(): ResourceType {
    return RoomInfoProvider.getBuildStar(this.gameModule, this.roomId);
  }

  private canPay(row: RoomObjectModel): boolean {
    const held = RoomInfoProvider.getBuildStarCount(this.gameModule, this.roomId);
    return held >= SceneHelper.getObjectBuildCost(row);
  }

  private moveTo(next: RoomObjectModel): void {
    const { part } = this;
    if (!part?.isValid) return;
    const { x, y } = part.priceWorldPosition?.(next.id) ?? part.anchorWorldPosition;
    const position = { x, y: Math.min(y, engine.screen.safeArea.top - MIN_TOP) };
    this.boundNode.position = this.boundNode.parent?.toLocal(position) ?? position;
  }

  private scaleTo(scale: number): Promise<unknown> {
    engine.tweens.stopAllByTarget(this.boundNode);
    return tween(this.boundNode).to(0.1, { scale }).start().finished();
  }

  /** Shows the price and its icon. In rooms of events, the icon depends on the kind of build. */
  private showPrice(next: RoomObjectModel): void {
    const payable = this.canPay(next);
    const icon = this.getComponentWithName('icon', Sprite);
    const price = this.getComponentWithName('price', Label);
    const frame = this.getSpriteFrameWithName(this.iconOf(next));
    if (icon && frame) icon.spriteFrame = frame;
    if (icon) icon.grey = !payable;
    if (!price) return;
    price.text = String(SceneHelper.getObjectBuildCost(next));
    price.color = payable ? color.ink9 : color.ink5;
  }

  private iconOf(next: RoomObjectModel): string {
    if (this.buildStar === ResourceType.CupStar) return 'icon_levelup18';
    if (!(next instanceof VipsceneModel) || !RoomConfigController.isActivityRoom(this.roomId)) return 'icon_levelup01';
    const type = buildTypeOf(next);
    if (type === BuildType.PUZZLE) return 'pic_magnifier';
    return type === BuildType.DIALOG ? 'icon_huihua' : 'icon_levelup03';
  }

  private onClick(): void {
    const next = this.nextUnlockedRoomObjectModel;
    const dialog = Entry.getController('BuildRoomViewController');
    if (!next || RoomInfoProvider.currentRoomViewController?.isInRoomBuildProgress) return;
    if (!this.canPay(next)) {
      TipsManager.instance?.show(loverEvent()?.isActivityOpenRoom(this.roomId) ? 'valentine_tip01' : 'tip_nostar');
      return;
    }
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    dialog
      ?.buildRoomObject(next, this.animatePayment(dialog, next))
      .catch((error: unknown) => Logger.error(`The build of ${next.id} was interrupted.`, error));
  }

  /**
   * Animates the price from its counter to this button. If the build gives a reward, the reward then moves away from
   * the button.
   */
  private async animatePayment(dialog: BuildRoomViewController, row: RoomObjectModel): Promise<void> {
    const position = this.boundNode.worldPosition;
    const rewardId = dialog.getNextBuildRewardItemId();
    await dialog.costStarAnimation(SceneHelper.getObjectBuildCost(row), position);
    if (!rewardId) return;
    const [reward] = FunctionsUtils.convertConfigPropsToPbDatas(rewardId);
    const isCounted = reward !== undefined && reward.type !== EnRewardType.REWARD_TYPE_LOVER_REWARD_TICKET;
    if (isCounted) await dialog.playGetBundleAnimation(rewardId, position);
    else await dialog.playGetItemAnimation(rewardId, position);
  }
}

const isQuickUpgradeOff = (): boolean => Entry.getController('SettingViewController')?.isCloseQuickUpgrade ?? false;
