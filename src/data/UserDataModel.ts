import { create, type Message, type MessageInitShape } from '@bufbuild/protobuf';
import { base64Encode } from '@bufbuild/protobuf/wire';
import { LevelModel } from '#config/generated/models';
import { GameSynchronizeKey } from '#framework/constants/GameConst';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import * as pb from '#schema/pb';
import { LocalSaveOwner } from './local/LocalSaveOwner';
import { ReadableSaveWriter, readLocalSave } from './local/localSave';
import type { ISerializationModel } from './models/ISerializationModel';
import { LiveModels } from './models/LiveModels';
import { LiveParts, type ModelMaker } from './models/LiveParts';
import { OWN_MODELS } from './models/ownModels';
import { decodeParts, encodeParts, joinParts, type PartBytes, sameParts } from './models/saveBytes';
import { OPERATION_LOG_PART, type PartName, PLAYER_PART, partNumbers, partsOf, SAVE_PARTS } from './models/saveParts';
import { UserModelOptions } from './models/UserModelOptions';
import { COPY_SLOTS } from './sync/ServerCopies';
import { unsentPlay } from './sync/unsentPlay';

/** Models that features add to the save, by property name. */
// biome-ignore lint/suspicious/noEmptyInterface: extended by the features.
export interface SaveModels {}

/** Numbers of the parts that `overrideUserDataDelta` changes. */
const OVERRIDDEN_PARTS = partNumbers(
  'playerData',
  'resourceData',
  'propertyData',
  'taskData',
  'activityData',
  'passCardData',
  'cardData',
);

const PARTS_WITH_CURRENT_TIMES = partNumbers('playerData', 'resourceData');

const makers = new Map<string, ModelMaker<UserDataModel>>(Object.entries(OWN_MODELS));

/**
 * Registers the model for a part of the save. Until then, the stored message of the part is kept unchanged, so that no
 * data is lost.
 */
export function saveModel<Name extends keyof SaveModels & PartName>(
  name: Name,
  make: (save: UserDataModel) => SaveModels[Name] & ISerializationModel,
): void {
  makers.set(name, make);
}

/** The save at one moment, as a message and as encoded parts. */
export interface SyncData {
  readonly userData: pb.UserData;
  readonly parts: PartBytes;
  /**
   * True if the save differs from the last snapshot. A snapshot is taken at the login and after each successful upload.
   */
  readonly dirty: boolean;
}

/** A save that can replace the current one, such as the server save. */
export type ServerSave = Partial<Pick<pb.NsUserData, 'version' | 'data'>>;

/**
 * The player's save: the models of its parts, the message that is uploaded, and the copy on this device.
 *
 * When another save is loaded, all models are replaced, so don't keep references to them.
 */
export class UserDataModel extends LiveModels {
  /** True if the local save is written as a readable JSON object, false for one encoded text. Both can be read. */
  static writesReadableSave = true;

  /** True if the local save was damaged. Its text is kept under another key. */
  readonly wasLocalSaveUnreadable: boolean;
  /** Called when a change should be saved soon. */
  requestSave: () => void = () => {};
  /** Called instead of writing the local save, if another browser tab has written it. */
  onReplaced: () => void = () => {};
  /** These two parts have no model. Features change the messages directly. */
  decorateInfo = create(pb.UserDecorateInfoSchema);
  passCardData = create(pb.UserPassCardSchema);
  protected live = new LiveParts<UserDataModel>(this, new Map(), new Map());
  private message = create(pb.UserDataSchema);
  private snapshot: PartBytes = new Map();
  private writtenParts: PartBytes = new Map();
  private readonly readableWriter = new ReadableSaveWriter();
  private readonly localSaveOwner = new LocalSaveOwner(`${this.synchronizeKey}-page`);

  constructor(options: UserModelOptions = UserModelOptions.All) {
    super(options);
    this.wasLocalSaveUnreadable = !this.awakeFromDisk();
  }

  override get synchronizeKey(): string {
    return GameSynchronizeKey.UserDataKey;
  }

  get userId(): string {
    return this.playerData.userId;
  }

  get level(): number {
    return this.playerData.level;
  }

  get version(): number {
    return this.playerData.version;
  }

  set version(version: number) {
    this.playerData.version = version;
  }

  get userDataModel(): pb.UserData {
    this.updateUserData();
    return this.message;
  }

  /** Returns the message of a part, even if the code of its feature is not loaded yet. */
  stored<Field extends keyof pb.UserData>(field: Field): pb.UserData[Field] | undefined {
    const part = SAVE_PARTS.find((each) => each.field === field);
    return part && (this.live.message(part.model) as pb.UserData[Field] | undefined);
  }

  /** Creates the message of the save from the models. */
  updateUserData(): void {
    const fields = SAVE_PARTS.map(({ field, model }): [string, Message | undefined] => [
      field,
      this.live.message(model),
    ]);
    this.message = Object.assign(create(pb.UserDataSchema), Object.fromEntries(fields), {
      decorateInfo: this.decorateInfo,
      passCardData: this.passCardData,
      platformTaskData: create(pb.UserPlatformTaskDataSchema),
    });
  }

  /** Creates the models from the message of the save. */
  updateUserShortcutData(): void {
    const stored = partsOf(this.message);
    const byModel = SAVE_PARTS.flatMap(({ no, model }): [string, Message][] => {
      const message = stored.get(no);
      return message ? [[model, message]] : [];
    });
    this.live.leave();
    this.live = new LiveParts(this, makers, new Map(byModel), (model) =>
      model.recoverProduceItemStore?.(this.playerData.lastLoginTime),
    );
    this.decorateInfo = this.message.decorateInfo ?? create(pb.UserDecorateInfoSchema);
    this.passCardData = this.message.passCardData ?? create(pb.UserPassCardSchema);
    for (const model of this.loaded) this.live.get(model);
  }

  getSyncData(): SyncData {
    const userData = this.userDataModel;
    const parts = encodeParts(partsOf(userData));
    return { userData, parts, dirty: !sameParts(parts, this.snapshot) };
  }

  /**
   * Writes a save that is already encoded. Encodes its player data again, because the version may have changed since.
   */
  synchronize2(sync: SyncData): boolean {
    const { $unknown } = sync.userData.playerData ?? {};
    const playerData = Object.assign(this.playerData.serialization(), { $unknown });
    const parts = new Map([...sync.parts, ...encodeParts(new Map([[PLAYER_PART, playerData]]))]);
    return this.write(this.createLocalSave({ ...sync.userData, playerData }, parts));
  }

  /** True if nothing has changed since the local save was written. */
  isWritten({ parts }: SyncData): boolean {
    return sameParts(parts, this.writtenParts);
  }

  /** True if the player or the game has changed something since the local save was written. */
  hasUnwrittenChanges({ parts }: SyncData): boolean {
    return hasChanges(parts, this.writtenParts);
  }

  /** True if the player or the game has changed something since the last snapshot. */
  hasUnsentChanges({ parts }: SyncData): boolean {
    return hasChanges(parts, this.snapshot);
  }

  protected override copyText(): string {
    const { parts, userData } = this.getSyncData();
    return this.createLocalSave(userData, parts);
  }

  /** Overwrites the local save that another browser tab has written. */
  reclaimLocalSave(): void {
    this.localSaveOwner.reclaim();
    this.synchronize();
  }

  /** Copies of the server save, stored beside the local save. */
  readonly copyStorage = {
    read: (slot: number): string => PrefUtils.getString(copyKey(this.synchronizeKey, slot)),
    write: (slot: number, text: string): boolean =>
      this.localSaveOwner.isOwnedByOtherPage || this.keep(copyKey(this.synchronizeKey, slot), text),
  };

  protected override write(text: string): boolean {
    if (this.localSaveOwner.isOwnedByOtherPage) {
      this.onReplaced();
      return true;
    }
    this.localSaveOwner.claim();
    const isStored = super.write(text);
    // The device still has an older save. Without written parts, the next upload gets a higher version than that one.
    if (!isStored) this.writtenParts = new Map();
    return isStored;
  }

  private createLocalSave(userData: pb.UserData, parts: PartBytes): string {
    this.writtenParts = parts;
    const copy = UserDataModel.writesReadableSave
      ? this.readableWriter.text(userData, parts)
      : `"${base64Encode(joinParts(parts))}"`;
    return `{"userData":${copy}}`;
  }

  override fromDiskJSON(json: Record<string, unknown>): void {
    this.message = json.userData === undefined ? create(pb.UserDataSchema) : readLocalSave(json.userData);
    this.updateUserShortcutData();
  }

  /**
   * Moves the local save and the copies of the server save to other keys, and starts without an account. Called when the
   * login has led to another account.
   */
  setAside(): void {
    // Without a local save, this player's save may be set aside already.
    if (PrefUtils.getString(this.synchronizeKey)) this.moveStored(this.synchronizeKey, this.asideKey(this.userId));
    this.fromDiskJSON({});
  }

  /** Restores what `setAside` has moved. Returns false if there is no readable save of this player. */
  restoreSetAsideSave(userId: string): boolean {
    const key = this.asideKey(userId);
    if (userId === this.userId || !PrefUtils.getString(key)) return false;
    this.moveStored(key, this.synchronizeKey);
    unsentPlay.recordAction();
    return this.awakeFromDisk();
  }

  /**
   * Moves a local save to another key, with its copies of the server save. If the storage is too full for one of the
   * copies, deletes all of them. Otherwise, an upload of this device could later look like that of another device.
   */
  private moveStored(from: string, to: string): void {
    const copyKeysOf = (key: string) => COPY_SLOTS.map((slot) => copyKey(key, slot));
    const save = PrefUtils.getString(from);
    const copies = copyKeysOf(from).map((key) => PrefUtils.getString(key));
    for (const key of [from, to]) for (const each of [key, ...copyKeysOf(key)]) PrefUtils.clearData(each);
    this.keep(to, save);
    const areStored = copyKeysOf(to).every((key, slot) => !copies[slot] || this.keep(key, copies[slot]));
    if (!areStored) for (const key of copyKeysOf(to)) PrefUtils.clearData(key);
  }

  get dirty(): boolean {
    return this.getSyncData().dirty;
  }

  takeSnapshot(): PartBytes {
    return this.getSyncData().parts;
  }

  updateSnapshot(parts: PartBytes): void {
    this.snapshot = parts;
    Logger.info('User data update snapshot.');
  }

  takeAndUpdateSnapshot(): void {
    this.updateSnapshot(this.takeSnapshot());
  }

  /** Replaces this save with a newer one, or with any other if `force` is true. Returns true if it was replaced. */
  override({ version = 0, data }: ServerSave, force: boolean): boolean {
    Logger.info(`Override user data force: ${force}, cache version: ${this.version}, new version: ${version}.`);
    if (!force && version <= this.version) {
      Logger.debug('Override user data fail.');
      return false;
    }
    Logger.debug(`Override user data, version: ${version}.`);
    this.replace(data ?? create(pb.UserDataSchema));
    this.version = version;
    return true;
  }

  /** Replaces the given parts, except those that `overrideUserDataDelta` changes. */
  replaceFeatureParts(changed: PartBytes): void {
    const data = decodeParts(changed);
    const messages = partsOf(data);
    for (const { no, model } of SAVE_PARTS) {
      const message = messages.get(no);
      if (message && model && !OVERRIDDEN_PARTS.includes(no)) this.live.applyServerChange(model, message);
    }
    this.decorateInfo = data.decorateInfo ?? this.decorateInfo;
  }

  /** Applies changes by the server to the parts below. Ignores all other parts. */
  overrideUserDataDelta(data: pb.UserData): void {
    const { version, lastLoginTime } = this.playerData;
    if (data.playerData) this.playerData.deserialization(data.playerData);
    // The version on this device may be higher than that of the server.
    this.version = Math.max(version, this.version);
    this.playerData.lastLoginTime = lastLoginTime;
    if (data.taskData) this.taskData.override(data.taskData);
    if (data.propertyData) this.unclaimedData.override(data.propertyData);
    if (data.resourceData) this.resData.deserialization(data.resourceData);
    if (data.activityData) this.activityData.override(data.activityData);
    if (data.cardData) this.live.applyServerChange('cardData', data.cardData);
    if (data.passCardData) this.passCardData = data.passCardData;
  }

  /** Resets the level, the counted stars, and all parts except the player data. */
  clearData(): void {
    this.playerData.level = 1;
    this.playerData.totalBornStar = 0;
    this.playerData.hasSetTotalStar = false;
    this.clear(this.playerData.serialization());
  }

  /** Deletes everything except the account, for a player who wants all data deleted. */
  deleteAllData(): void {
    const { userId, userToken, userType, version } = this.playerData;
    this.clear({ userId, userToken, userType, version, isNew: true, noviceCheck: true, level: 1 });
  }

  /**
   * Deletes everything except the given player data. Parts of features that are not loaded become empty messages,
   * because the server keeps each part that an upload does not contain.
   */
  private clear(playerData: MessageInitShape<typeof pb.UserPlayerDataSchema>): void {
    const { parts } = this.getSyncData();
    this.replace(create(pb.UserDataSchema, { playerData: create(pb.UserPlayerDataSchema, playerData) }));
    const { parts: left } = this.getSyncData();
    for (const { no, model, schema } of SAVE_PARTS)
      if (parts.has(no) && !left.has(no)) this.live.replace(model, create(schema));
  }

  resetCauseNotFinishNoviceGuide(): void {
    this.clearData();
    Logger.warn('Reset user data because not finish novice guide.');
  }

  /** Raises the player's level by one. Returns false if the player has too little experience. */
  upgrade(): boolean {
    if (!this.resData.minusResource(ResourceType.Exp, this.getNowLevelNeedExp())) return false;
    this.playerData.level += 1;
    if (this.level === 2) trackEvent('Register', {});
    trackEvent('LevelUp', { level: this.level });
    return true;
  }

  getNowLevelNeedExp(): number {
    return (LevelModel.getModelById(String(this.level)) ?? LevelModel.modelsArray.at(-1))?.needxp ?? 0;
  }

  getAvatarData(): { avatarUrl: string; sysAvatarId: string; avatarFrameId: string } {
    const frameId = this.decorateInfo.avatarBoxId ?? '';
    const frames = this.resData.ownedDecorateIds(pb.EnDecorateType.DECORATE_TYPE_AVATAR_BOX);
    return {
      avatarUrl: this.playerData.avatarUrl,
      sysAvatarId: this.decorateInfo.avatarId ?? '',
      avatarFrameId: frames.includes(frameId) ? frameId : '',
    };
  }

  private replace(message: pb.UserData): void {
    this.message = message;
    this.updateUserShortcutData();
  }

  private asideKey(userId: string): string {
    return `${this.synchronizeKey}-aside-${userId}`;
  }
}

/**
 * True if `parts` differ from the older parts `known`. Ignores the log of gains, because each upload changes it, and
 * times that change every second.
 */
function hasChanges(parts: PartBytes, known: PartBytes): boolean {
  const log = known.get(OPERATION_LOG_PART);
  return !sameParts(
    withoutCurrentTimes(log ? new Map([...parts, [OPERATION_LOG_PART, log]]) : parts),
    withoutCurrentTimes(known),
  );
}

/**
 * Removes the times that can be the current time: the login time if the loaded save was from an earlier day, and the
 * start of the energy recovery if the energy is full.
 */
function withoutCurrentTimes(parts: PartBytes): PartBytes {
  const data = decodeParts(new Map([...parts].filter(([no]) => PARTS_WITH_CURRENT_TIMES.includes(no))));
  if (data.playerData) data.playerData.lastLoginTs = 0;
  for (const recovery of data.resourceData?.powerRecoverDatas ?? []) recovery.refreshTime = 0;
  return new Map([...parts, ...encodeParts(partsOf(data))]);
}

/** Key of a copy of the server save. `saveKey` is the key of the local save to which it belongs. */
const copyKey = (saveKey: string, slot: number): string => `${saveKey}-server-${slot}`;
