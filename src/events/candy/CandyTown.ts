import type { BaseActivityController } from '#activity/BaseActivityController';
import { EventMatch } from '#activity/match/EventMatch';
import { rewardOfGoods } from '#common/rewards/bundles';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { ActivityRankRewardModel } from '#config/generated/models';
import { GetType } from '#data/GetType';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { trackEvent } from '#framework/trackEvent';
import { nameOf } from '#rank/common/RankedPlayer';
import { EnErrorCode } from '#schema/apiMsg';
import { EnActivityType, type NsReceiveCandyAdventureReward as Prize, type RewardItem } from '#schema/pb';
import type { CandyMatchData } from './CandyMatchData';
import { type Building, lastLook, type TownLook } from './lastLook';
import { SavedTown } from './SavedTown';
import { TownDesk } from './TownDesk';

/** There the places are paid. */
export const LAST_BUILDING = 7;

/** 'taken': another player was faster. */
export type Exchange = 'done' | 'taken' | 'failed';

interface Rules extends BaseActivityController {
  readonly record: CandyMatchData | undefined;
  minusCandy(candies: number): boolean;
}

const bundle = FunctionsUtils.convertConfigPropsToPbDatas;

/**
 * The match through the candy town. Candies drive the car past seven buildings: each has a free gift, and a big one that
 * only one of the four players can have. How far everybody is the server reads in the saves.
 */
export class CandyTown {
  /** The car came here, and the player has not seen yet what it brought. */
  justReached = 0;
  private buildings: readonly Building[] = [];
  private readonly colors = new Map<string, number>();
  private readonly saved: SavedTown;
  private readonly desk: TownDesk;
  private readonly match: EventMatch<Prize>;

  constructor(private readonly rules: Rules) {
    const record = new SavedTown(
      () => rules.record,
      () => this.clearMatchData(),
    );
    this.saved = record;
    this.desk = new TownDesk({
      runId: () => String(rules.activity?.id ?? ''),
      onTown: (match, buildings) => {
        if (match === record.match) this.buildings = buildings;
      },
      onNotJoined: () => {
        if (record.state === 'searching') record.state = 'away';
      },
    });
    this.match = new EventMatch({
      event: {
        get isPlayable() {
          return rules.isPlayable;
        },
        // What happens after play is asked for once (`windUp`).
        get isActivityOnline() {
          return rules.isActivityOpen;
        },
      },
      record,
      desk: this.desk,
      waits: { first: 0, step: 9, most: 30, stay: true },
      look: 60,
      onLook: () => this.notifyChange(),
    });
  }

  /** The buildings and players as the server told of them last, if only before a restart. */
  get matchRoomData(): TownLook {
    const list = this.list;
    if (!this.match.players.length) {
      const seen = lastLook.read().rankList;
      return {
        list,
        rankList: seen.map((player) => (isMe(player) ? { ...player, value: this.currentBuilding } : player)),
      };
    }
    const rankList = this.match.players.map((player) => ({
      rankId: player.rankId,
      userId: player.userId,
      userName: nameOf(player),
      value: player.value,
      color: this.colorOf(player.userId),
      flag: list.filter(({ occupyUser }) => occupyUser === player.userId).length,
    }));
    return { list, rankList };
  }

  /** The building at which the car stands; 0 before the first one. */
  get currentBuilding(): number {
    return this.saved.score;
  }

  /** The car is at the last building, and what it has brought is not fetched yet. */
  get isFinished(): boolean {
    return this.saved.state === 'over' || (this.isPlaying && this.currentBuilding >= LAST_BUILDING);
  }

  /** From 1. */
  get place(): number {
    return this.saved.place;
  }

  get isPlaying(): boolean {
    return this.saved.state === 'playing';
  }

  /** Taken in this match. */
  hasFreeGift(roomId: number): boolean {
    return this.rules.record?.receivedFreeId.includes(roomId) ?? false;
  }

  /** The next building on the way; nothing at the last one, or while nobody knows the town. */
  get nextBuilding(): Building | undefined {
    return this.building(this.currentBuilding + 1);
  }

  building(roomId: number): Building | undefined {
    return this.list.find((each) => each.roomId === roomId);
  }

  start(): void {
    this.match.start();
  }

  /** In no match, and not searched for. */
  get isAway(): boolean {
    return this.saved.state === 'away';
  }

  /** True when the player takes part now. Whoever is searched for or plays already stays where he is. */
  async joinMatch(): Promise<boolean> {
    return this.isAway && (await this.match.join());
  }

  refreshMathData(): Promise<boolean> {
    return this.match.look();
  }

  /** Drives on to the next building, and takes its free gift: one step, which the cars show afterwards. */
  forward(): Building | undefined {
    const { nextBuilding: building, saved } = this;
    const { record } = this.rules;
    if (!building || !record || saved.state !== 'playing' || !this.rules.isPlayable) return undefined;
    if (!this.rules.minusCandy(building.arriveCost)) return undefined;
    record.currentBuild = building.roomId;
    this.justReached = building.roomId;
    record.receivedFreeId.push(building.roomId);
    FunctionsUtils.takePbRewards(bundle(building.freeReward), GetType.Candy);
    this.match.sortPlayers();
    if (building.roomId >= LAST_BUILDING) saved.state = 'over';
    PlayerManager.sync();
    return building;
  }

  /** The car has arrived at the last building: the server tells the place. */
  requestPlace(): Promise<void> {
    return this.match.onFinished();
  }

  /** Pays candies for the big gift; it comes with the prize of the match. */
  async occupyRoom(roomId: number): Promise<Exchange> {
    const claim = await this.desk.exchange(roomId);
    if (claim.outcome === 'granted') {
      this.buildings = this.list.map((each) =>
        each.roomId === roomId ? { ...each, occupyUser: PlayerManager.instance?.userData.userId ?? '' } : each,
      );
      trackEvent('candytown_exchange', { candy_reward_id: this.building(roomId)?.bigReward ?? '' });
      this.notifyChange();
      return 'done';
    }
    if (claim.outcome === 'unanswered' || claim.code !== EnErrorCode.CODE_CANDY_ADVENTURE_IS_OCCUPY) return 'failed';
    await this.refreshMathData();
    return 'taken';
  }

  /** Fetches what the match has brought; nothing when the server did not pay. */
  async takeReward(): Promise<readonly RewardItem[] | undefined> {
    const claim = await this.match.claim();
    if (claim.outcome === 'granted') {
      const { change, rank } = claim.content;
      if (rank) trackEvent('candytown_finish', { candytown_ranking: String(rank), candy_left_number: this.candies });
      const rewards = change?.changes.map(({ itemId, changeAmount }) => rewardOfGoods(itemId, changeAmount)) ?? [];
      return FunctionsUtils.mergeRewardItems(rewards);
    }
    if (claim.outcome === 'refused') this.handleRefusal(claim.code);
    return undefined;
  }

  /** Play is over: whoever has arrived or holds gifts is paid. */
  async windUp(): Promise<readonly RewardItem[]> {
    const { saved } = this;
    if (saved.state !== 'playing' && saved.state !== 'over') return [];
    await this.refreshMathData();
    const isDue = this.isFinished || this.getMyExchangeRewards().length > 0;
    return (isDue && (await this.takeReward())) || [];
  }

  getRankRewards(place: number): readonly RewardItem[] {
    const row = ActivityRankRewardModel.modelsArray.find(
      ({ activityType, highestRank }) => activityType === EnActivityType.ACTIVITY_TYPE_CANDY && highestRank === place,
    );
    return bundle(row?.propsId ?? '');
  }

  /** The big gifts that the player holds. */
  getMyExchangeRewards(): readonly RewardItem[] {
    return this.list.flatMap(({ occupyUser, bigReward }) => (isMe({ userId: occupyUser }) ? bundle(bigReward) : []));
  }

  /** Nothing is known of another match. */
  clearMatchData(): void {
    this.buildings = [];
    this.colors.clear();
    lastLook.forget();
  }

  private get list(): readonly Building[] {
    return this.buildings.length ? this.buildings : lastLook.read().list;
  }

  private get candies(): number {
    return this.rules.record?.candyNum ?? 0;
  }

  private handleRefusal(code: number): void {
    const { saved } = this;
    if (code === EnErrorCode.CODE_INVALID_REWARD) saved.state = 'playing';
    if (code === EnErrorCode.CODE_ACTIVITY_MATCH) saved.state = 'searching';
    PlayerManager.sync();
  }

  /** Who is first named gets the first free colour; after a restart all have theirs from the last look. */
  private colorOf(userId: string): number {
    const known = this.colors.get(userId) ?? lastLook.read().rankList.find((each) => each.userId === userId)?.color;
    const used = new Set(this.colors.values());
    const color = known ?? [1, 2, 3, 4].find((each) => !used.has(each)) ?? 1;
    this.colors.set(userId, color);
    return color;
  }

  private notifyChange(): void {
    Entry.getManager(EventManager)?.dispatchEvent(EventName.CANDY_DATA_CAHNGE);
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.CANDY_DATA_CAHNGE]: undefined;
  }
}
