/*
 * Turns trigger calls and trigger names into attempts to start a tutorial. Each attempt ends in
 * `GuideManager.checkGuideAndExecute`, which evaluates the tutorial's condition and can refuse
 * because of a running step. Some triggers first require that the player is past the first
 * tutorials. No state is kept here: progress is read from the save at each call.
 */
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { guideByName } from './registerGuide';
import { RectMerge } from './TutorialParams';

/**
 * Without a `GuideManager` the result is false, as for a refused start. An omitted `merge` becomes
 * `RectMerge.None` there.
 */
const start = (checker: string, merge?: RectMerge): boolean =>
  Entry.getManager('GuideManager')?.checkGuideAndExecute(checker, merge) ?? false;

/** Possible endings of tutorial names. They can't be unified, because saves contain the old names. */
const NAME_ENDINGS = ['Checker', 'GuideChecker', 'Check'];

/** Starts a tutorial, but only after the first tutorials. */
const afterRookie = (checker: string): boolean => GuideTrigger.isRookieGuideExecuted() && start(checker);

/** Starts tutorials. The functions `check...` return true if a tutorial has started. */
@registerClass('GuideTrigger')
export class GuideTrigger {
  /**
   * Starts a tutorial by its name. `name` can also be the name of a function of this class, or a text such as
   * "checkCandyMatchGuide" for "CandyMatchChecker".
   */
  static offer(name: string): boolean {
    const trigger: unknown = Reflect.get(GuideTrigger, name);
    if (typeof trigger === 'function') return trigger() === true;
    // "checkCandyMatchGuide" becomes "CandyMatch", because the lazy group leaves a final "Guide"
    // to the optional part. A name without the prefix "check" stays unchanged.
    const stem = name.replace(/^check(\w+?)(Guide)?$/, '$1');
    // The unchanged name is tried first, then "CandyMatchChecker", "CandyMatchGuideChecker" and
    // "CandyMatchCheck". The first registered one wins, so the order of the endings matters.
    const found = [name, ...NAME_ENDINGS.map((ending) => stem + ending)].find(guideByName);
    return found !== undefined && start(found);
  }

  /**
   * `finishGuides` receives a name as soon as its tutorial starts, so this can be true while the
   * second tutorial is still running. Without player data the result is false.
   */
  static isRookieGuideExecuted(): boolean {
    const done = PlayerManager.instance?.userData.playerData;
    const { noviceGuideOver = false, finishGuides } = done ?? {};
    const tutorials = ['FirstCompleteTaskChecker', 'FirstBuildRoomChecker'];
    return noviceGuideOver && tutorials.every((name) => finishGuides?.has(name));
  }

  static readonly checkRookieGuide = () => start('RookieChecker');
  static readonly checkFirstTaskGuide = () => start('FirstCompleteTaskChecker');
  static readonly checkFirstBuildRoomGuide = () => start('FirstBuildRoomChecker');
  static readonly checkUnclaimedItemGuide = () => start('UnclaimedItemChecker');
  static readonly checkStoreGuide = () => start('StoreChecker');
  /**
   * Two target rectangles at x 0 and 200, each 100 wide, share one hole from 0 to 300. The merge
   * applies to the first step only, since later steps are built with `RectMerge.None`.
   */
  static readonly checkForceWareHouseGuide = () => start('ForceWareHouseChecker', RectMerge.Union);
  static readonly checkBuildRoomGuide = () => start('BuildRoomChecker');
  static readonly checkBuyEnergyGuide = () => start('BuyEnergyChecker');
  static readonly checkEnergyUseGuide = () => start('EnergyUseChecker');
  static readonly checkProduceItemDetailGuide = () => start('ProduceItemDetailChecker');
  static readonly checkBubbleGuide = () => afterRookie('BubbleChecker');
  static readonly checkProduceItemSpeedUpGuide = () => start('ProduceItemSpeedUpChecker');
  static readonly checkSankClockGuide = () => start('SandClockGuideChecker');
  static readonly checkBuildRoomPromptGuide = () => afterRookie('BuildRoomPromptChecker');
  static readonly checkCompleteTaskGuide = () => afterRookie('CompleteTaskChecker');
  static readonly checkWareHouseGuide = () => afterRookie('WareHouseChecker');
  static readonly checkBoardMergeGuide = () => afterRookie('MergeChecker');
  static readonly checkBoardBornGuide = () => afterRookie('BornChecker');
  static readonly checkMainBuildRoomGuide = () => start('MainRoomBuildChecker');
  static readonly checkMainToBoardGuide = () => start('MainRoomToBoardChecker');
}

declare module '#framework/classes/Statics' {
  interface Statics {
    GuideTrigger: typeof GuideTrigger;
  }
}
