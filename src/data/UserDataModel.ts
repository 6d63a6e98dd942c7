import { create, type Message } from '@bufbuild/protobuf';
import { base64Encode } from '@bufbuild/protobuf/wire';
import { LevelModel } from '#config/generated/models';
import { GameSynchronizeKey } from '#framework/GameConst';
import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';
import { ResourceType } from '#framework/ResourceDefine';
import { trackEvent } from '#framework/trackEvent';
import * as pb from '#schema/pb';
import { chooseSave, type ServedSave } from './chooseSave';
import { saveOriginOf } from './deviceName';
import type { ISerializationModel } from './ISerializationModel';
import { LiveModels } from './LiveModels';
import { LiveParts, type ModelMaker } from './LiveParts';
import { LocalSaveOwner } from './LocalSaveOwner';
import { ReadableSaveWriter, readLocalSave } from './localSave';
import { OWN_MODELS } from './ownModels';
import { encodeParts, joinParts, type PartBytes, sameParts } from './saveBytes';
import { OPERATION_LOG_PART, type PartName, partsOf, SAVE_PARTS } from './saveParts';
import { UserModelOptions } from './UserModelOptions';
import { unsentPlay } from './unsentPlay';

/** The live models that features above bring into the save, by property; each feature adds its own here. */
// biome-ignore lint/suspicious/noEmptyInterface: extended by the features.
export interface SaveModels {}

const makers = new Map<string, ModelMaker<UserDataModel>>(Object.entries(OWN_MODELS));

/** A feature brings the model of its part; until then the part stays in the save as it was stored. */
export function saveModel<Name extends keyof SaveModels & PartName>(
  name: Name,
  make: (save: UserDataModel) => SaveModels[Name] & ISerializationModel,
): void {
  makers.set(name, make);
}

/** The save at one moment. */
export interface SyncData {
  readonly userData: pb.UserData;
  readonly parts: PartBytes;
  /** Differs from the last snapshot. */
  readonly dirty: boolean;
}

/** A save as the server hands it out. */
export type ServerSave = Partial<Pick<pb.NsUserData, 'version' | 'data' | 'device' | 'playedVersion'>>;

export function describeServerSave({ version = 0, playedVersion = version, device, data }: ServerSave): ServedSave {
  const given = data?.playerData?.grantVersion ?? 0;
  return { version, playedVersion, grantVersion: given, origin: saveOriginOf(device, version) };
}

/**
 * The player's save: a live model for each part, the message that stores them, and the copy on this device.
 * PlayerManager owns the one full instance; the login makes a short-lived one that loads the player part alone.
 * Models are replaced whenever the whole save is: fetch them anew instead of keeping them.
 */
export class UserDataModel extends LiveModels {
  /** The web keeps its copy as a readable object, other runtimes as one text. */
  static writesReadableSave = true;

  /** The copy on this device could not be read and was put aside. */
  readonly wasLocalSaveUnreadable: boolean;
  /** Called when a change is worth a save of its own. */
  askForSave: () => void = () => {};
  /** Called in place of writing when another page has written the copy since. */
  onReplaced: () => void = () => {};
  /** These two have no model: features change the messages in place. */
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

  /** One part as it is to be saved, also when the code of its feature has not come yet. */
  stored<Field extends keyof pb.UserData>(field: Field): pb.UserData[Field] | undefined {
    const part = SAVE_PARTS.find((each) => each.field === field);
    return part && (this.live.message(part.model) as pb.UserData[Field] | undefined);
  }

  /** Writes every live model into the save's message. */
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

  /** Makes the live models anew from the save's message. */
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

  /** Writes a save that has been encoded already, under the version that has risen since. */
  synchronize2(sync: SyncData): boolean {
    const { $unknown } = sync.userData.playerData ?? {};
    const playerData = Object.assign(this.playerData.serialization(), { $unknown });
    const parts = new Map([...sync.parts, ...encodeParts(new Map([[1, playerData]]))]);
    return this.write(this.createLocalSave({ ...sync.userData, playerData }, parts));
  }

  /** The copy on this device holds this very save. */
  isWritten({ parts }: SyncData): boolean {
    return sameParts(parts, this.writtenParts);
  }

  /** The copy lacks something that the player has done. The log of gains alone also changes with each upload. */
  hasUnwrittenChanges({ parts }: SyncData): boolean {
    const log = this.writtenParts.get(OPERATION_LOG_PART);
    return !sameParts(log ? new Map([...parts, [OPERATION_LOG_PART, log]]) : parts, this.writtenParts);
  }

  protected override copyText(): string {
    const { parts, userData } = this.getSyncData();
    return this.createLocalSave(userData, parts);
  }

  /** This page goes on with the copy, though another one has written it. */
  reclaimLocalSave(): void {
    this.localSaveOwner.reclaim();
    this.synchronize();
  }

  protected override write(text: string): boolean {
    if (this.localSaveOwner.isOwnedByOtherPage) {
      this.onReplaced();
      return true;
    }
    this.localSaveOwner.claim();
    return super.write(text);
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

  /** The server no longer knows this account: the copy goes to another key, and this save starts without a player. */
  setAside(): void {
    const copy = PrefUtils.getString(this.synchronizeKey);
    if (copy) this.keep(this.asideKey, copy);
    this.delete();
    this.fromDiskJSON({});
  }

  /** Takes back what was set aside when it belongs to this player and is newer than the server's. */
  restoreSetAsideSave(userId: string, serverVersion: number): boolean {
    const copy = PrefUtils.getString(this.asideKey);
    if (!copy) return false;
    try {
      const save = readLocalSave(JSON.parse(copy).userData);
      if (save.playerData?.userId !== userId || (save.playerData.version ?? 0) <= serverVersion) return false;
      this.replace(save);
      unsentPlay.recordAction();
      PrefUtils.clearData(this.asideKey);
      return true;
    } catch (error) {
      Logger.error(`The copy "${this.asideKey}" cannot be read and stays where it is.`, error);
      return false;
    }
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

  /** The merge at login; true when the server's save has replaced this one. */
  override(save: ServerSave, force: boolean): boolean {
    const served = describeServerSave(save);
    const { version, grantVersion: given } = served;
    const { grantVersion: knows } = this.playerData;
    Logger.info(`Override user data force: ${force}, cache version: ${this.version}, new version: ${version}.`);
    const own = { version: this.version, knownServerVersion: knows, hasUnsentPlay: unsentPlay.exists };
    if (force || chooseSave(own, served) === 'server') {
      Logger.debug(`Override user data, version: ${version}.`);
      this.replace(save.data ?? create(pb.UserDataSchema));
      this.version = version;
      return true;
    }
    Logger.debug('Override user data fail.');
    const isSame = version === this.version && given <= knows && served.origin !== 'elsewhere';
    if (save.data) this.mustOverrideUserData(save.data, isSame);
    return false;
  }

  /**
   * What a kept save takes from the server all the same: its orders when both hold the same save. Older orders would
   * come back although their items are spent, newer ones without their rewards. Cards that are here stay: the server's
   * lack those that were won since, and may hold some whose boxes still lie on this board.
   */
  mustOverrideUserData(data: pb.UserData, sameSave: boolean): void {
    if (data.cardData && !this.stored('cardData')) this.live.replace('cardData', data.cardData);
    if (sameSave && data.taskData) this.taskData.override(data.taskData);
  }

  /** Lays the parts that the server may correct over the live ones; all other parts are the game's own. */
  overrideUserDataDelta(data: pb.UserData): void {
    const { version } = this;
    if (data.playerData) this.playerData.deserialization(data.playerData);
    // Steps that were taken meanwhile count on.
    this.version = Math.max(version, this.version);
    if (data.taskData) this.taskData.override(data.taskData);
    if (data.propertyData) this.unclaimedData.override(data.propertyData);
    if (data.resourceData) this.resData.deserialization(data.resourceData);
    if (data.activityData) this.activityData.override(data.activityData);
    if (data.cardData) this.live.correct('cardData', data.cardData);
    if (data.passCardData) this.passCardData = data.passCardData;
  }

  /** Everything but the player starts afresh. */
  clearData(): void {
    this.playerData.level = 1;
    this.playerData.totalBornStar = 0;
    this.playerData.hasSetTotalStar = false;
    this.replace(create(pb.UserDataSchema, { playerData: this.playerData.serialization() }));
  }

  /** Nothing stays but the account itself, for a player who wants to be forgotten. */
  forgetPlayer(): void {
    const { userId, userToken, userType, version, grantVersion } = this.playerData;
    const playerData = { userId, userToken, userType, version, grantVersion, isNew: true, noviceCheck: true, level: 1 };
    this.replace(create(pb.UserDataSchema, { playerData }));
    const { parts } = this.getSyncData();
    // Parts that no feature here understands must be emptied by hand, or the server would keep them.
    for (const { no, model, schema } of SAVE_PARTS) if (!parts.has(no)) this.live.replace(model, create(schema));
  }

  resetCauseNotFinishNoviceGuide(): void {
    this.clearData();
    Logger.warn('Reset user data because not finish novice guide.');
  }

  /** One level up when there is enough experience for it. */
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

  private get asideKey(): string {
    return `${this.synchronizeKey}-aside`;
  }
}
