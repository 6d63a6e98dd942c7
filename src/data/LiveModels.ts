import type { ByName } from '#framework/Controllers';
import { BaseModel } from './BaseModel';
import type { LiveParts } from './LiveParts';
import type { OwnModels } from './ownModels';
import { isLoaded, SAVE_PARTS } from './saveParts';
import type { AwaitedSaveModels, SaveModels, UserDataModel } from './UserDataModel';
import type { UserModelOptions } from './UserModelOptions';

type FeatureModel<Name extends string> = Name extends keyof SaveModels | keyof AwaitedSaveModels
  ? ByName<SaveModels, AwaitedSaveModels, Name> | undefined
  : undefined;

/** The live models of the save under their names: its own are always there, those of features once they are loaded. */
export abstract class LiveModels extends BaseModel {
  protected abstract live: LiveParts<UserDataModel>;
  protected readonly loaded: ReadonlySet<string>;

  constructor(options: UserModelOptions) {
    super();
    this.loaded = new Set(SAVE_PARTS.filter((part) => isLoaded(part, options)).map((part) => part.model));
  }

  get playerData(): OwnModels['playerData'] {
    return this.own('playerData');
  }

  get roomData(): OwnModels['roomData'] {
    return this.own('roomData');
  }

  get resData(): OwnModels['resData'] {
    return this.own('resData');
  }

  get unclaimedData(): OwnModels['unclaimedData'] {
    return this.own('unclaimedData');
  }

  get taskData(): OwnModels['taskData'] {
    return this.own('taskData');
  }

  get shopData(): OwnModels['shopData'] {
    return this.own('shopData');
  }

  get statisticData(): OwnModels['statisticData'] {
    return this.own('statisticData');
  }

  get activityData(): OwnModels['activityData'] {
    return this.own('activityData');
  }

  get sceneData(): OwnModels['sceneData'] {
    return this.own('sceneData');
  }

  get adData(): OwnModels['adData'] {
    return this.own('adData');
  }

  get subscribeData(): OwnModels['subscribeData'] {
    return this.own('subscribeData');
  }

  get themeData(): OwnModels['themeData'] {
    return this.own('themeData');
  }

  get spaceTravelData(): OwnModels['spaceTravelData'] {
    return this.own('spaceTravelData');
  }

  get returningData(): OwnModels['returningData'] {
    return this.own('returningData');
  }

  get circleTaskData(): OwnModels['circleTaskData'] {
    return this.own('circleTaskData');
  }

  get signInData(): OwnModels['signInData'] {
    return this.own('signInData');
  }

  get operationData(): OwnModels['operationData'] {
    return this.own('operationData');
  }

  get adGiftBoxData(): OwnModels['adGiftBoxData'] {
    return this.own('adGiftBoxData');
  }

  get mainBpTaskData(): OwnModels['mainBpTaskData'] {
    return this.own('mainBpTaskData');
  }

  get activitySceneData(): OwnModels['activitySceneData'] {
    return this.own('activitySceneData');
  }

  get entrustData(): OwnModels['entrustData'] {
    return this.own('entrustData');
  }

  get boardData(): FeatureModel<'boardData'> {
    return this.feature('boardData');
  }

  get cardData(): FeatureModel<'cardData'> {
    return this.feature('cardData');
  }

  get cupData(): FeatureModel<'cupData'> {
    return this.feature('cupData');
  }

  get chefData(): FeatureModel<'chefData'> {
    return this.feature('chefData');
  }

  get miniBoardData(): FeatureModel<'miniBoardData'> {
    return this.feature('miniBoardData');
  }

  get dreamData(): FeatureModel<'dreamData'> {
    return this.feature('dreamData');
  }

  get activityGiftData(): FeatureModel<'activityGiftData'> {
    return this.feature('activityGiftData');
  }

  get activityGiftDatas(): FeatureModel<'activityGiftDatas'> {
    return this.feature('activityGiftDatas');
  }

  get gameStoneData(): FeatureModel<'gameStoneData'> {
    return this.feature('gameStoneData');
  }

  get yearsEveData(): FeatureModel<'yearsEveData'> {
    return this.feature('yearsEveData');
  }

  get goldenPigData(): FeatureModel<'goldenPigData'> {
    return this.feature('goldenPigData');
  }

  get loverData(): FeatureModel<'loverData'> {
    return this.feature('loverData');
  }

  get yuanXiaoData(): FeatureModel<'yuanXiaoData'> {
    return this.feature('yuanXiaoData');
  }

  get fansWarData(): FeatureModel<'fansWarData'> {
    return this.feature('fansWarData');
  }

  get goddessDayData(): FeatureModel<'goddessDayData'> {
    return this.feature('goddessDayData');
  }

  get bingoData(): FeatureModel<'bingoData'> {
    return this.feature('bingoData');
  }

  /** The part is there, live and understood. */
  has(model: string): boolean {
    return this.loaded.has(model) && this.live.get(model) !== undefined;
  }

  private own<Name extends keyof OwnModels>(name: Name): OwnModels[Name] {
    if (!this.loaded.has(name)) throw new Error(`"${name}" was left out when this save was loaded.`);
    return this.live.get(name) as OwnModels[Name];
  }

  private feature<Name extends string>(name: Name): FeatureModel<Name> {
    return (this.loaded.has(name) ? this.live.get(name) : undefined) as FeatureModel<Name>;
  }
}
