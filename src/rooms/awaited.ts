import type { BaseRoomViewController } from './BaseRoomViewController';

/* What the rooms ask of features that are still to be written. */

/** The page of the cup module's rooms, as `RoomViewController` is the main module's. */
interface CupRooms extends BaseRoomViewController {
  readonly sceneData: { readonly builtObjects: readonly string[] } | undefined;
  /** In percent. */
  readonly roomProgress: number;
  readonly hasRoomObjectCanUnlock: boolean;
  isObjectIdUnlocked(objectId: string): boolean;
  canRoomObjectBuild(objectId: string): boolean;
  enter(): void;
  runUnlockObjectProcess(objectId: string, rewardId?: string, sideEffect?: Promise<unknown>): Promise<void>;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    CupRoomViewController: CupRooms;
  }
}
