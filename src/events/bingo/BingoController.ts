import { create } from '@bufbuild/protobuf';
import type { RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { RewardHistory } from '#activity/kit/pages/RewardHistory';
import { Deck } from '#activity/kit/rules/Deck';
import { EnergyCounter, randomAround } from '#activity/kit/rules/EnergyCounter';
import { ExtraBornType } from '#board/items/ItemDefine';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import type { ExtraBornInfo } from '#board/rules/BoardExtraBornController';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { BingocycleModel, BingoRewardModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import type { Point } from '#engine/math';
import { controller } from '#framework/classes/decorators';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { pick } from '#framework/utils/lists';
import { EnActivityType, type RewardItem, type TimeMap, TimeMapSchema } from '#schema/pb';
import { BingoData, BingoResType } from './BingoData';

/** The result of one scratched card. */
export interface Draw {
  readonly symbol: BingoResType;
  /** The rewards of the symbol's row if this card has filled it, undefined otherwise. They are already in the save. */
  readonly rewardBundle: string | undefined;
}

const TICKET_ITEM_ID = '10325';
const DRAW_PRICE = 8;
const MULTI_DRAW_COUNT = 10;
const MAX_LATEST_REWARDS = 10;

/**
 * The rules of bingo. Energy spent on the main board brings tickets, which give coins. Eight coins pay for a card,
 * which shows a symbol. Each symbol has a row, and a full row gives a reward.
 */
@controller('BingoController')
export class BingoController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_BINGO;
  readonly drawPrice = DRAW_PRICE;
  readonly latestRewards = new RewardHistory<TimeMap>({
    entries: () => this.record?.rewardList ?? [],
    write: (rewardList) => this.record && Object.assign(this.record, { rewardList }),
    most: MAX_LATEST_REWARDS,
  });
  private readonly energyCounter = new EnergyCounter(() => this.record, {
    score: 'outPutScore',
    target: 'tragetScore',
    price: () => randomAround(packNumber('bingoEnergy'), packNumber('bingoEnergySpread')),
  });
  private readonly symbols = new Deck(() => this.record, {
    listField: 'curCycleId',
    indexField: 'curCycleNum',
    drawList: () => pick(BingocycleModel.modelsArray.filter(({ type }) => type.length > 0))[0]?.id,
    resultsOf: (id) => BingocycleModel.getModelById(id)?.type,
  });

  private extraItemsHandle = 0;

  get record(): BingoData | undefined {
    return PlayerManager.instance?.userData.bingoData;
  }

  get coins(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.BingoCoin) ?? 0;
  }

  readonly hasSeenTicketTutorial = (): boolean =>
    Entry.getManager('GuideManager')?.isGuideCheckerExecuted('BingoCoinCreateChecker') ?? false;

  override onGameStart(): void {
    const drops = Entry.getController('BoardExtraBornController');
    this.extraItemsHandle = drops?.registerExtraBornEvent((board) => this.tryExtraBornItem(board)) ?? 0;
  }

  override onDestroy(): void {
    Entry.getController('BoardExtraBornController')?.unregisterExtraBornEvent(this.extraItemsHandle);
  }

  /** Starts the tutorial about the first ticket, if it can run now. */
  protected override onPlayable(): void {
    Entry.getController('BingoViewController')?.triggerCheckBingoCoinCreateGuide();
  }

  protected override get currencies(): readonly ResourceType[] {
    return [ResourceType.BingoCoin];
  }

  /** Resets the record for a new event run, and adds the coins for one scratch card. */
  override clearOldActivityData(): void {
    super.clearOldActivityData();
    this.addCoins(DRAW_PRICE, GetType.Bingo);
    this.energyCounter.drawTarget();
  }

  /**
   * Counts the energy of a production on the main board: 1, or 2 with the double bet. Returns a ticket if the counted
   * energy is enough for one.
   */
  tryExtraBornItem(board: BoardType | undefined): ExtraBornInfo | undefined {
    if (board !== BoardType.MAIN || !this.isPlayable) return undefined;
    if (!this.energyCounter.addEnergy(BoardFuncHelper.energyCostFactor())) return undefined;
    return { itemIds: [TICKET_ITEM_ID], type: ExtraBornType.NICE };
  }

  /** Adds the coins of a used ticket, and the same number of points to the pass. */
  useTicket(ticket: string, coins: number, from: Point): void {
    trackEvent('ticket_use', { ticket_id: ticket, gain_num: coins, coin_num: this.coins });
    this.addCoins(coins, GetType.UseProp);
    Entry.getController('BingoPassCardViewController')?.earn(coins, from, { arc: true });
  }

  /** Scratches one card. Returns undefined if this is not possible, such as with too few coins. */
  draw(): Draw | undefined {
    const drawn = this.scratch();
    if (drawn) PlayerManager.sync();
    return drawn;
  }

  /** Scratches ten cards. Returns an empty list if the player can't pay for all of them. */
  drawMany(): readonly Draw[] {
    if (!this.canDrawMany) return [];
    const drawn = Array.from({ length: MULTI_DRAW_COUNT }, () => this.scratch()).flatMap((each) => each ?? []);
    PlayerManager.sync();
    return drawn;
  }

  get canDrawMany(): boolean {
    return this.coins >= MULTI_DRAW_COUNT * DRAW_PRICE;
  }

  /** The rows of symbols, in the same order as on the page. */
  get rows(): readonly BingoRewardModel[] {
    return BingoRewardModel.modelsArray;
  }

  rewardsOf(bundle: string | undefined): RewardItem[] {
    return FunctionsUtils.convertConfigPropsToPbDatas(bundle ?? '');
  }

  /** True if `bundle` is the reward of the row of sevens. */
  isMainReward(bundle: string | undefined): boolean {
    return this.rows.some(({ type, rewards }) => type === BingoResType.Seven && rewards === bundle);
  }

  /** The event run ends when the event is hidden, not at the end of play, so that the player can still spend coins. */
  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  private scratch(): Draw | undefined {
    const { record } = this;
    const symbol: BingoResType | undefined = record && this.coins >= DRAW_PRICE ? this.symbols.drawNext() : undefined;
    if (!record || symbol === undefined) return undefined;
    PlayerManager.instance?.userResData.minusResource(ResourceType.BingoCoin, DRAW_PRICE, UseType.Bingo);
    const row = this.rows.find(({ type }) => type === symbol);
    const count = record.countOf(symbol) + 1;
    const isFull = row !== undefined && count >= row.exchangeNum;
    record.setCount(symbol, isFull ? count - row.exchangeNum : count);
    if (!isFull) return { symbol, rewardBundle: undefined };
    this.latestRewards.add(create(TimeMapSchema, { id: row.rewards, time: TickManager.timestamp }));
    FunctionsUtils.takePbRewards(this.rewardsOf(row.rewards), GetType.Bingo);
    return { symbol, rewardBundle: row.rewards };
  }

  private addCoins(coins: number, getType: GetType): void {
    const gain = { getType, price: 0, isNotShowAnimation: true };
    PlayerManager.instance?.userResData.addResource(ResourceType.BingoCoin, coins, gain);
  }
}

saveModel('bingoData', () => new BingoData());

declare module '#data/UserDataModel' {
  interface SaveModels {
    bingoData: BingoData;
  }
}
