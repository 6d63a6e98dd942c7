import { newDay } from '#activity/day/newDay';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { GamecircleTasksModel, PackArrayModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import type { UserCircleTaskDataModel } from '#data/parts/UserCircleTaskDataModel';
import { clamp } from '#engine/math';
import { PromiseError } from '#framework/async/PromiseError';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { askServer } from '#net/askServer';
import type { EncryptedData } from '#platform/PlatformBase';
import { WxGameClubType } from '#platform/PlatformEnum';
import { PlatformManager } from '#platform/PlatformManager';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NcDecryptWxDataSchema, NsDecryptWxDataSchema, OnceCircleTaskSchema } from '#schema/pb';
import type { InviteView } from '../../invite/InviteView';
import { ClubPopupFrequency } from './ClubPopupFrequency';
import { ClubTab } from './ClubTab';

/** How often a task can be completed. */
export enum CircleTaskRefreshType {
  None = 0,
  Daily = 1,
}

export interface CircleData {
  readonly dataType: number;
  readonly value: number;
}

/**
 * Test groups whose players see the tasks. `row` is the id of the table row that lists the groups. If this row is
 * missing, `defaultIds` is used.
 */
const ADMITTED_GROUPS = { row: '9990012', defaultIds: ['1', '2', '3', '4'] };
/**
 * Maximum number of attempts to read the data. WeChat encrypts it for the current login, so each new attempt needs a
 * new login.
 */
const MAX_ATTEMPTS = 5;
const MAX_LOGINS = 3;
const OUTDATED_LOGIN_ERRORS: readonly (number | undefined)[] = [
  EnErrorCode.CODE_INVALID_WX_SESSION_KEY,
  EnErrorCode.CODE_INVALID_TOKEN,
];

/**
 * Tasks in the game club, the community of the game's players inside WeChat. WeChat returns encrypted data about the
 * player's actions, which only the server can decrypt.
 */
@registerClass('CircleTaskController')
export class CircleTaskController extends BaseController {
  private values: readonly CircleData[] = [];
  private readonly popupFrequency = new ClubPopupFrequency();

  override onGameStart(): void {
    if (this.cricleTaskData?.groupId) return;
    this.cricleTaskData?.subgroup();
    PlayerManager.sync();
  }

  get cricleTaskData(): UserCircleTaskDataModel | undefined {
    return PlayerManager.instance?.userData.circleTaskData;
  }

  get clubCache(): ClubPopupFrequency['cache'] {
    return this.popupFrequency.cache;
  }

  get shouldAutoPopup(): boolean {
    return this.popupFrequency.shouldAutoPopup;
  }

  saveClubCache(): void {
    this.popupFrequency.save();
  }

  handleGameClubCache(): void {
    const daily = GamecircleTasksModel.modelsArray.filter(
      ({ RefreshType }) => RefreshType === CircleTaskRefreshType.Daily,
    );
    this.popupFrequency.countLogin(daily.some(({ id }) => this.isRewarded(id)));
  }

  canShowView(): boolean {
    const hasClub = PlatformManager.instance.platform?.hasGameClubTask() ?? false;
    const groups =
      PackArrayModel.getModelById(ADMITTED_GROUPS.row)?.unlockprice.map(String) ?? ADMITTED_GROUPS.defaultIds;
    return hasClub && groups.includes(this.cricleTaskData?.groupId ?? '');
  }

  /** Creates the tab with these tasks in the window for inviting friends. */
  createTab(view: InviteView): ClubTab {
    return new ClubTab(view, this);
  }

  getShowModels(): readonly GamecircleTasksModel[] {
    const hiddenIds = this.completed.flatMap(({ taskId, notShowAgain }) => (notShowAgain ? [taskId] : []));
    return GamecircleTasksModel.modelsArray.filter(({ id }) => !hiddenIds.includes(id));
  }

  getCircleDataByType(dataType: number): CircleData {
    return this.values.find((each) => each.dataType === dataType) ?? { dataType, value: 0 };
  }

  /**
   * Returns the value to compare with a task's goal. For the type `JoinTime`, it is 1 if the player is a member and
   * otherwise 0.
   */
  getDataValue({ dataType, value }: CircleData): number {
    return dataType === WxGameClubType.JoinTime ? clamp(value, 0, 1) : value;
  }

  isReached({ TaskType, OrderNum }: GamecircleTasksModel): boolean {
    return this.getDataValue(this.getCircleDataByType(TaskType)) >= OrderNum;
  }

  isRewarded(id: string): boolean {
    return this.completed.some(({ taskId }) => taskId === id);
  }

  finishTask(taskId: string): void {
    this.cricleTaskData?.completeTasks.push(make(OnceCircleTaskSchema, { taskId }));
    PlayerManager.sync();
  }

  canReward(): boolean {
    return GamecircleTasksModel.modelsArray.some((row) => this.isReached(row) && !this.isRewarded(row.id));
  }

  getHasUnFinishTask(): boolean {
    return this.canShowView() && GamecircleTasksModel.modelsArray.some(({ id }) => !this.isRewarded(id));
  }

  /** Called at the daily reset. Hides completed tasks that can be done only once, and resets the others. */
  clearTasksOneDay(): void {
    this.values = [];
    const data = this.cricleTaskData;
    if (!data) return;
    const once = data.completeTasks.filter(
      ({ taskId }) => GamecircleTasksModel.getModelById(taskId ?? '')?.RefreshType === CircleTaskRefreshType.None,
    );
    data.completeTasks = once.map(({ taskId }) => make(OnceCircleTaskSchema, { taskId, notShowAgain: true }));
  }

  /**
   * Returns what the player has done in the game club, or an empty list if the tasks are hidden. Rejects if the data
   * can't be read.
   */
  async getGameClubData(): Promise<readonly CircleData[]> {
    const { platform } = PlatformManager.instance;
    if (!platform || !this.canShowView() || platform.isTestPay()) return [];
    const types = this.getShowModels().map(({ TaskType }) => ({ type: TaskType as WxGameClubType, subKey: '' }));
    for (let attempt = 1; attempt <= MAX_ATTEMPTS; attempt++) {
      const opened = await this.decrypt(await platform.getGameClubData(types));
      if (opened) {
        this.values = opened;
        return opened;
      }
      await logInAgain();
    }
    throw PromiseError.errorWith("The server can't decrypt the data of the game club.");
  }

  private get completed(): UserCircleTaskDataModel['completeTasks'] {
    return this.cricleTaskData?.completeTasks ?? [];
  }

  /** Decrypts the data on the server. Returns undefined if the caller should log in again and retry. */
  private async decrypt({
    signature = '',
    encryptedData = '',
    iv = '',
  }: EncryptedData): Promise<CircleData[] | undefined> {
    const message = make(NcDecryptWxDataSchema, { signature, encryptedData, iv });
    try {
      return valuesIn((await askServer(message, NsDecryptWxDataSchema)).data);
    } catch (error) {
      if (OUTDATED_LOGIN_ERRORS.includes(PromiseError.from(error).code)) return undefined;
      throw error;
    }
  }
}

interface ClubText {
  readonly dataList?: readonly { readonly dataType?: { readonly type?: number }; readonly value?: number | string }[];
}

function valuesIn(text: string): CircleData[] | undefined {
  try {
    const { dataList = [] } = JSON.parse(text) as ClubText;
    return dataList.map(({ dataType, value }) => ({
      dataType: dataType?.type ?? WxGameClubType.JoinTime,
      value: Math.trunc(Number(value)) || 0,
    }));
  } catch (error) {
    Logger.info("Can't read the data of the game club.", error);
    return undefined;
  }
}

async function logInAgain(): Promise<void> {
  for (let attempt = 1; ; attempt++) {
    try {
      await Entry.getController('AuthorizeViewController')?.login();
      return;
    } catch (error) {
      if (attempt >= MAX_LOGINS) throw error;
    }
  }
}

const club = () => Entry.getController('CircleTaskController');

newDay.attach('CircleTaskController', () => club()?.clearTasksOneDay());
RedDotManager.setCondition(RedDotType.GameClubTask, () => club()?.getHasUnFinishTask() ?? false);
