import { PlayerManager } from '#data/PlayerManager';
import type { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { BaseRoomViewController } from './BaseRoomViewController';
import { RoomConfigController } from './config/RoomConfigController';
import type { RoomObjectModel } from './config/RoomDefines';
import { RoomInfoProvider } from './config/RoomInfoProvider';
import { SceneHelper } from './config/SceneHelper';
import { mainButtons } from './otherControllers';
import type { BaseRoomView } from './view/BaseRoomView';

/**
 * Adds the rules for furniture to a room page: what is built, what the player can build next, and how it is paid. An
 * `objectId` is the id of a stage of a piece of furniture.
 */
export abstract class FurnishingViewController<
  V extends BaseRoomView = BaseRoomView,
> extends BaseRoomViewController<V> {
  protected abstract readonly gameModule: GameModule;
  protected abstract get builtObjectIds(): readonly string[];
  protected abstract saveBuiltObject(objectId: string): void;

  /** Amount of the currency that furniture in this room costs. */
  get starCount(): number {
    return RoomInfoProvider.getBuildStarCount(this.gameModule, this.roomId);
  }

  get isRoomObjectAllBuilt(): boolean {
    return this.builtObjectIds.length >= this.objectRows.length;
  }

  canGoNextRoom(): boolean {
    return this.isRoomObjectAllBuilt;
  }

  isObjectIdUnlocked(objectId: string): boolean {
    return this.builtObjectIds.includes(objectId);
  }

  /** True if the stage before this one is built. */
  canRoomObjectToBuild(objectId: string): boolean {
    const row = this.rowOf(objectId);
    return row !== undefined && (!row.unlockType || this.isObjectIdUnlocked(row.unlockType));
  }

  isRoomObjectStarSatisfy(objectId: string): boolean {
    const row = this.rowOf(objectId);
    return row !== undefined && this.starCount >= SceneHelper.getObjectBuildCost(row);
  }

  canRoomObjectBuild(objectId: string): boolean {
    return this.canRoomObjectToBuild(objectId) && this.isRoomObjectStarSatisfy(objectId);
  }

  /** Returns what can be built next, whatever it costs. */
  nextToBuildObjectIds(): string[] {
    return this.objectRows
      .map(({ id }) => id)
      .filter((id) => !this.isObjectIdUnlocked(id) && this.canRoomObjectToBuild(id));
  }

  /** Returns what can be built next and is not too expensive for the player. */
  nextCanBuildRoomObjectIds(): string[] {
    return this.nextToBuildObjectIds().filter((id) => this.isRoomObjectStarSatisfy(id));
  }

  get hasRoomObjectCanUnlock(): boolean {
    return this.nextCanBuildRoomObjectIds().length > 0;
  }

  /**
   * Pays for a piece of furniture and saves it as built. Returns false if this is not possible. The save is then
   * unchanged.
   */
  unlockRoomObject(objectId: string): boolean {
    const row = this.rowOf(objectId);
    const resources = PlayerManager.instance?.userData.resData;
    if (!row || !resources || this.isObjectIdUnlocked(objectId)) return false;
    const currency = RoomInfoProvider.getBuildStar(this.gameModule, this.roomId);
    const cost = SceneHelper.getObjectBuildCost(row);
    if (resources.getResourceByType(currency) < cost) return false;
    // Saves the furniture first. If a listener of the payment throws an error, the player still has what they paid for.
    this.saveBuiltObject(objectId);
    try {
      return resources.minusResource(currency, cost);
    } catch (error) {
      Logger.error(`${objectId} is built, but a listener of the payment failed.`, error);
      return true;
    }
  }

  onFocus(): void {
    const node = this.view?.node;
    if (node) node.active = true;
    mainButtons()?.showView();
    Entry.getController('ScreenTouchViewController')?.onRoomViewFocus();
  }

  onResign(): void {
    const node = this.view?.node;
    if (node) node.active = false;
    mainButtons()?.hideView();
  }

  protected get objectRows(): readonly RoomObjectModel[] {
    return RoomConfigController.getObjectModelsWithRoomId(this.gameModule, this.roomId);
  }

  protected rowOf(objectId: string): RoomObjectModel | undefined {
    return this.objectRows.find(({ id }) => id === objectId);
  }
}
