import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { PlayerManager } from '#data/PlayerManager';
import type { ResourceChange } from '#data/ResourceChange';
import { opacityOf } from '#engine/components/Opacity';
import { tween, tweens } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName, GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { ChildView } from '#framework/views/ChildView';
import { setLabelText } from '#framework/views/setLabelText';
import { JumpAnimation } from '#framework/widgets/JumpAnimation';
import { paintButton } from '#framework/widgets/paintButton';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomInfoProvider } from '../config/RoomInfoProvider';
import { SceneHelper } from '../config/SceneHelper';

/** Currencies with which the player pays for furniture. */
const BUILD_STARS: readonly ResourceType[] = [ResourceType.Star, ResourceType.CupStar, ResourceType.Lover_star];

export const isBuildStar = ({ resourceType }: ResourceChange): boolean => BUILD_STARS.includes(resourceType);

/** Names of the nodes with the currency icons, and the currency that each of them shows. */
const CURRENCY_BY_ICON_NODE = {
  icon: ResourceType.Star,
  hearts: ResourceType.Lover_star,
  cup_star: ResourceType.CupStar,
} as const;

/**
 * Tutorial steps whose text covers the button. The button is invisible then if nothing can be built, but a tap on its
 * place still opens the build window.
 */
const STEPS_THAT_COVER_BUTTON: readonly string[] = ['210036', '210042'];

/** The button on the room page that opens the build window. It is green and jumps while something can be built. */
@registerClass('BuildButton')
export class BuildButton extends ChildView {
  override onInit(): void {
    this.addClickEventListener(this.boundNode, () => this.open());
    for (const change of [
      EventName.UNLOCK_NEW_ROOM_OBJECT,
      EventName.MAIN_MODULE_ROOM_CHANGE,
      EventName.ACTIVITY_OPEN_STATUS_CHANGE,
      EventName.USER_DATA_UPDATE,
    ] as const)
      this.addEventListener(change, () => this.update());
    this.addEventListener(EventName.UP_RES, (change) => {
      if (isBuildStar(change)) this.update();
    });
    this.addEventListener(EventName.GUIDE_STEP, ({ step }) => {
      if (STEPS_THAT_COVER_BUTTON.includes(step) && !this.canBuild) this.fade(0);
    });
    this.addEventListener(EventName.GUIDE_END, () => this.fade(255));
  }

  update(): void {
    this.showStars();
    const jump = this.boundNode.getComponentInChildren(JumpAnimation);
    const { canBuild } = this;
    paintButton(this.boundNode, canBuild ? 'green' : 'blue');
    if (jump && jump.isPlaying !== canBuild) {
      if (canBuild) jump.play();
      else jump.stop();
    }
    refreshRedDots(RedDotType.CanUnlockCurRoomObject);
  }

  private get canBuild(): boolean {
    return RoomInfoProvider.currentRoomViewController?.hasRoomObjectCanUnlock ?? false;
  }

  /** Shows how much the player has of the currency that pays for furniture in this room. */
  private showStars(): void {
    const star = RoomInfoProvider.getBuildStar(RoomInfoProvider.currentGameModule);
    const owned = this.boundNode.child('owned');
    setLabelText(owned?.child('note_label'), PlayerManager.instance?.userData.resData.getResourceByType(star) ?? 0);
    for (const [name, shown] of Object.entries(CURRENCY_BY_ICON_NODE)) {
      const picture = owned?.child(name);
      if (picture) picture.active = shown === star;
    }
  }

  private fade(opacity: number): void {
    const shown = opacityOf(this.boundNode);
    tweens.stopAllByTarget(shown);
    tween(shown).to(0.15, { opacity }).start();
  }

  private open(): void {
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    const inEvent =
      RoomInfoProvider.currentGameModule === GameModule.Main &&
      RoomConfigController.isActivityRoom(RoomConfigController.curRoomId);
    const name = inEvent ? 'ActivityBuildRoomViewController' : 'BuildRoomViewController';
    Entry.getController(name)?.showView();
  }
}

RedDotManager.setCondition(RedDotType.CanUnlockCurRoomObject, () => SceneHelper.checkCurRoomCanBuild());
