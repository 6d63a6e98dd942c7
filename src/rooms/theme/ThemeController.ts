/*
 * Keeps the player's board themes and characters in step with the config tables, the live events
 * and completed challenges. The table rows are sorted by type once at the start, while ownership
 * and choices live in the save and are read from there at each call. When the game starts, the
 * save is completed with defaults and earned themes; later, a change of an event adds or removes
 * its theme. Other code learns of a new choice through dispatched events. Loading the module also
 * registers how a theme is paid out as a reward.
 */
import type { CustomBGType } from '#board/view/cells/CustomBGType';
import { BoardThemeModel, ChallengeFinalTaskModel } from '#config/generated/models';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserThemeDataModel } from '#data/parts/UserThemeDataModel';
import { BaseController } from '#framework/classes/BaseController';
import { liveEventByName } from '#framework/classes/liveEventByName';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { registerOrderShare } from '#tasks/payout/orderShares';
import { TaskRewardType } from '#tasks/TaskInterface';
import { type EventTheme, mustRemoveTheme, themeRows } from './eventThemes';
import { ThemeType } from './ThemeType';

/** The only character whose skeleton is in the folder "gameassets". The other skeletons are in "remote". */
const INCLUDED_CHARACTER = 'NPC1';

/**
 * `receiveWay` is text: "0" counts as owned from the start, "3" does not. Text without a number
 * gives `NaN`, and the comparison is then false.
 */
const isOwnedFromStart = ({ themeOpen, receiveWay }: BoardThemeModel): boolean =>
  themeOpen > 0 && Number.parseInt(receiveWay, 10) <= 0;

/** Manages the themes that the player has for the board, and the characters who can be customers. */
@registerClass('ThemeController')
export class ThemeController extends BaseController {
  private boardThemes: readonly BoardThemeModel[] = [];
  private npcThemes: readonly BoardThemeModel[] = [];

  override onInit(): void {
    const ofType = (type: ThemeType) => BoardThemeModel.modelsArray.filter(({ themeType }) => themeType === type);
    this.boardThemes = ofType(ThemeType.Board);
    this.npcThemes = ofType(ThemeType.NPC);
    Entry.getManager(EventManager)?.addListener(
      EventName.ACTIVITY_OPEN_STATUS_CHANGE,
      (change) => {
        const rows = themeRows.filter(({ event }) => event === change?.type);
        for (const row of rows) this.updateEventTheme(row, false);
        // One notice is enough for all rows of the event, and events without a theme cause none.
        if (rows.length) this.dispatchTheme();
      },
      this,
    );
  }

  override onGameStart(): void {
    const { themeData } = this;
    if (!themeData) return;
    if (!themeData.chosenNPCs.length) themeData.chosenNPCs = this.npcThemes.map(({ id }) => id);
    // Comes before the defaults, because removing an event theme can leave the current theme
    // empty. The `||=` below then fills it.
    for (const row of themeRows) this.updateEventTheme(row, true);
    const defaults = this.boardThemes.filter(isOwnedFromStart).map(({ id }) => id);
    themeData.currentBoardTheme ||= defaults[0] ?? '';
    // The set removes duplicates and keeps the saved order: saved ["5"] and defaults ["1", "5"]
    // become ["5", "1"].
    themeData.unlockedBoardThemes = [...new Set([...themeData.unlockedBoardThemes, ...defaults])];
    const orders = PlayerManager.instance?.userData.taskData.getCompletedTasks(TaskType.CupLimitTask);
    // Runs at each start, which is harmless, since `unlockBoardTheme()` ignores themes that the
    // player already has.
    for (const { id, taskTheme } of ChallengeFinalTaskModel.modelsArray)
      if (taskTheme && orders?.includes(id)) this.unlockBoardTheme(taskTheme);
    // Comes last, so that one call covers all the changes above.
    PlayerManager.sync();
  }

  get allBoardThemes(): readonly BoardThemeModel[] {
    return this.boardThemes;
  }

  get allNPCThemes(): readonly BoardThemeModel[] {
    return this.npcThemes;
  }

  defaultBoardTheme(): string {
    return this.boardThemes.find(isOwnedFromStart)?.id ?? '';
  }

  /**
   * Uses `||` and not `??`, because an empty string in the save also means that no theme is
   * chosen.
   */
  chosenBoardThemeId(): string {
    return this.themeData?.currentBoardTheme || this.defaultBoardTheme();
  }

  boardThemeDataWithId(id: string): BoardThemeModel | undefined {
    return this.boardThemes.find((row) => row.id === id);
  }

  unlockBoardThemeIds(): readonly string[] {
    return this.themeData?.unlockedBoardThemes ?? [];
  }

  isBoardThemeUnlocked(id: string): boolean {
    return id !== '' && this.unlockBoardThemeIds().includes(id);
  }

  /**
   * Ignores an empty id and a theme that is already unlocked, so the list gets no duplicates. It
   * neither selects the theme nor dispatches an event.
   */
  unlockBoardTheme(id: string): void {
    if (id && !this.isBoardThemeUnlocked(id)) this.themeData?.unlockedBoardThemes.push(id);
  }

  /** Removes a theme of the board. If the player uses it, the first of the remaining themes replaces it. */
  lockBoardTheme(id: string): void {
    const { themeData } = this;
    if (!themeData || !this.isBoardThemeUnlocked(id)) return;
    // Must happen before the replacement is picked. With ["1", "7"] and "1" in use, locking "1"
    // leaves ["7"], and "7" becomes the current theme. If nothing remains, the current theme is
    // empty.
    themeData.unlockedBoardThemes = themeData.unlockedBoardThemes.filter((each) => each !== id);
    if (themeData.currentBoardTheme === id) themeData.currentBoardTheme = themeData.unlockedBoardThemes[0] ?? '';
  }

  /**
   * Does not check whether the theme is unlocked.
   */
  saveChosenThemeId(id: string): void {
    if (this.themeData) this.themeData.currentBoardTheme = id;
    this.dispatchTheme();
  }

  chooseNPCIds(): readonly string[] {
    return this.themeData?.chosenNPCs ?? [];
  }

  /**
   * Stores a copy, so later changes to the caller's array do not reach the save.
   */
  saveChosenNPCIds(ids: readonly string[]): void {
    if (this.themeData) this.themeData.chosenNPCs = [...ids];
    Entry.getManager(EventManager)?.dispatchEvent(EventName.CHANGE_BOARD_NPC);
  }

  chosenNPCNames(): string[] {
    const chosen = this.chooseNPCIds();
    if (!chosen.length) return this.npcThemes.filter(({ themeOpen }) => themeOpen > 0).map((row) => row.themePicture);
    // An id without a row gives an empty name, so the result keeps the length and order of the
    // chosen ids.
    return chosen.map((id) => this.npcThemes.find((row) => row.id === id)?.themePicture ?? '');
  }

  /**
   * "NPC2" gives "remote/tasknpcspine-j/NPC2". An empty name falls back to the included character.
   */
  npcPathWithName(name: string): string {
    return !name || name === INCLUDED_CHARACTER
      ? `gameassets/tasknpcspine-4/${INCLUDED_CHARACTER}`
      : `remote/tasknpcspine-j/${name}`;
  }

  private get themeData(): UserThemeDataModel | undefined {
    return PlayerManager.instance?.userData.themeData;
  }

  /**
   * If the player can take part in the event, unlocks its theme. Otherwise removes the theme if `mustRemoveTheme()` is
   * true.
   */
  private updateEventTheme(row: EventTheme, atStart: boolean): void {
    const rules = liveEventByName(row.rules);
    if (!this.themeData) return;
    if (rules?.isPlayable) {
      // The flag lets an event select its theme only once. If the player then picks another theme,
      // later updates leave that choice alone.
      if (!rules.hasChangeTheme) this.themeData.currentBoardTheme = row.themeId;
      rules.hasChangeTheme = true;
      this.unlockBoardTheme(row.themeId);
    } else if (mustRemoveTheme(row, atStart)) this.lockBoardTheme(row.themeId);
    else return;
    // Reached only if the theme was unlocked or removed above; in the remaining case the method
    // has already returned.
    if (row.oldThemeId) this.lockBoardTheme(row.oldThemeId);
  }

  private dispatchTheme(): void {
    const events = Entry.getManager(EventManager);
    events?.dispatchEvent(EventName.CHANGE_BOARD_THEME);
    const row = this.boardThemeDataWithId(this.themeData?.currentBoardTheme ?? '');
    // Sent second and only for a theme with a row, since the payload comes from that row.
    if (row) events?.dispatchEvent(EventName.CHANGE_ITEM_BG, row.GridType);
  }
}

registerOrderShare({
  type: TaskRewardType.Theme,
  // The controller is looked up at the time of the payout, so the registration can run before it
  // exists.
  giveShare: ({ goodId }) => Entry.getController(ThemeController)?.unlockBoardTheme(goodId),
});

/**
 * Declares the payload type for the event that `dispatchTheme()` sends; it has no effect at run
 * time.
 */
declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.CHANGE_ITEM_BG]: CustomBGType;
  }
}
